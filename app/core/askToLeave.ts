/*
 * Picks the words for the question that stands between a form with unsaved entries and its
 * closing, and leaves showing it to `ask`, whose promise gives true for yes and undefined for no.
 */
import * as shared from '../../common/sharedWords';
import { ask } from './ask';
import { textTable } from './language';
import { unanswered } from './saves';

const text = textTable({
  leave: {
    am: 'ሳያስቀምጡ መውጣት ይፈልጋሉ? ለውጦቹ ይጠፋሉ።',
    en: 'Leave without saving? Your changes will be lost.',
    om: "Osoo hin olkaa'in ba'uu barbaaddaa? Jijjiiramni kee ni bada.",
    ti: 'ከይዓቀብኩም ክትወጹ ትደልዩ ዶ? ለውጥታትኩም ክጠፍኡ እዮም።',
  },
  unanswered: {
    am: 'መውጣት ይፈልጋሉ? የላኩት ደርሶ ሊሆን ይችላል፦ እንደገና ከማስገባትዎ በፊት ዝርዝሩን ይመልከቱ።',
    en: 'Leave? What you sent may have arrived: look at the list before you enter it again.',
    om: "Ba'uu barbaaddaa? Wanti ergite ga'ee ta'uu danda'a: irra deebitee galchuu kee dura tarree ilaali.",
    ti: 'ክትወጹ ትደልዩ ዶ? ዝሰደድኩምዎ በጺሑ ክኸውን ይኽእል፦ ደጊምኩም ቅድሚ ምእታውኩም ዝርዝር ርአዩ።',
  },
  yes: shared.yes,
  no: shared.no,
});

/**
 * A function, and the default of `title`, so that `mayHaveArrived` is read anew at each call; a
 * caller's own title skips it.
 */
const question = () => text(unanswered.mayHaveArrived ? 'unanswered' : 'leave');

/** Asks before a form closes with something unsaved in it; true when the member wants to leave all the same. */
export const askToLeave = (title = question()): Promise<true | undefined> =>
  ask({ title, no: text('no'), yes: text('yes') });
