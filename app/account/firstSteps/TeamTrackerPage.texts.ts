/*
 * Holds the tracker's own words in four languages, for the page and its state alike; `{n}` is the
 * number of stuck days that the page passes in, and a few words come from the shared table.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

export const trackerText = textTable({
  today: shared.today,
  stuck: { am: '{n} ቀን', en: '{n} day{s}', om: 'guyyaa {n}', ti: '{n} መዓልቲ' },
  remind: { am: 'አስታውስ', en: 'Remind', om: 'Yaadachiisi', ti: 'ኣዘኻኽር' },
  reminded: { ...shared.sent, ti: 'ተላኢኹ' },
  no_members: { am: 'ገና አባል የለም', en: 'No members yet', om: 'Miseensi hin jiru', ti: 'ገና ኣባል የለን' },
  nobody_here: { am: 'እዚህ ደረጃ ላይ ማንም የለም', en: 'Nobody is here', om: 'Asitti namni hin jiru', ti: 'ኣብዚ ደረጃ ዋላ ሓደ የለን' },
  sent: { am: '🔔 ማስታወሻ ተልኳል', en: '🔔 Reminder sent', om: '🔔 Yaadachiisni ergameera', ti: '🔔 መዘኻኸሪ ተላኢኹ' },
});
