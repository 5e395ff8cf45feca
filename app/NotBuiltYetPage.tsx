/*
 * Shows a page for a part of the app that has no content to open: a framed title and an
 * empty-state message with a construction icon, worded in four languages, without state or server
 * calls.
 */
import Construction from '~icons/ic/round-construction';
import { Empty } from './core/Loaded';
import { textTable } from './core/language';
import { PageFrame } from './core/PageFrame';

const text = textTable({
  title: { am: 'በቅርቡ ይመጣል', en: 'Coming soon', om: 'Dhiyootti dhufa', ti: 'ኣብ ቀረባ ይመጽእ' },
  what: {
    am: 'ይህ ክፍል ገና እየተሰራ ነው።',
    en: 'This part is still being built.',
    om: 'Kutaan kun ammayyuu hojjetamaa jira.',
    ti: 'እዚ ክፋል ገና ይስራሕ ኣሎ።',
  },
});

/** What opens where a feature has not been built yet. */
export default function NotBuiltYetPage() {
  return (
    <PageFrame title={text('title')}>
      <Empty icon={<Construction />} title={text('what')} />
    </PageFrame>
  );
}
