import { observer } from 'mobx-react-lite';
import { textOf } from '../core/language';
import { PageFrame } from '../ui/PageFrame';

const notFound = {
  am: '404 — ይህ ገጽ የለም',
  en: '404 - Page Not Found',
  om: '404 — Fuulli kun hin jiru',
  ti: '404 — እዚ ገጽ የለን',
};

export default observer(() => (
  <PageFrame title="">
    <p style={{ margin: 'auto', color: '#fff' }}>{textOf(notFound)}</p>
  </PageFrame>
));
