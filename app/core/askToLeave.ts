import * as shared from '../../common/sharedWords';
import { ask } from './ask';
import { textTable } from './language';

const text = textTable({
  leave: {
    am: 'ሳያስቀምጡ መውጣት ይፈልጋሉ? ለውጦቹ ይጠፋሉ።',
    en: 'Leave without saving? Your changes will be lost.',
    om: "Osoo hin olkaa'in ba'uu barbaaddaa? Jijjiiramni kee ni bada.",
    ti: 'ከይዓቀብኩም ክትወጹ ትደልዩ ዶ? ለውጥታትኩም ክጠፍኡ እዮም።',
  },
  yes: shared.yes,
  no: shared.no,
});

/** Asks before a form closes with something unsaved in it; true when the member wants to leave all the same. */
export const askToLeave = (title = text('leave')): Promise<true | undefined> =>
  ask({ title, no: text('no'), yes: text('yes') });
