import Construction from '~icons/ic/round-construction';
import { Empty } from './core/Loaded';
import { textTable } from './core/language';
import { PageFrame } from './core/PageFrame';
import type { Page } from './core/page';
import { ContentAccessCard } from './home/ContentAccessCard';
import type { ContentArea } from './home/ContentAccessCard.state';

const text = textTable({
  title: { am: 'በቅርቡ ይመጣል', en: 'Coming soon', om: 'Dhiyootti dhufa', ti: 'ኣብ ቀረባ ይመጽእ' },
  what: {
    am: 'ይህ ክፍል ገና እየተሰራ ነው።',
    en: 'This part is still being built.',
    om: 'Kutaan kun ammayyuu hojjetamaa jira.',
    ti: 'እዚ ክፋል ገና ይስራሕ ኣሎ።',
  },
});

/** Leaders can already ask for the main content of these screens. */
const areas: Record<string, ContentArea> = {
  'outreach/PresentationGateScreen': 'presentation',
};

/** What opens where a feature has not been built yet. */
export default function NotBuiltYetPage({ page }: { page: Page<{ screen?: string }> }) {
  const area = areas[page.props.screen ?? ''];
  return (
    <PageFrame title={text('title')}>
      {area && <ContentAccessCard area={area} />}
      <Empty icon={<Construction />} title={text('what')} />
    </PageFrame>
  );
}
