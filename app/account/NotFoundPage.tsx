import { PageFrame } from '../core/PageFrame';

export default function NotFoundPage() {
  return (
    <PageFrame title="">
      <p style={{ margin: 'auto', color: '#fff' }}>404 - Page Not Found</p>
    </PageFrame>
  );
}
