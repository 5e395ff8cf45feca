/*
 * Holds the words of the inbox page in four languages, looked up by key through
 * `notificationsText`; words that other pages share come from `sharedWords`. The page and its
 * state join some of them with other text, so their endings matter.
 */
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

/**
 * `failed` ends in a colon and a space because the error's own message is put right behind it,
 * while `readAllLong` has none: it is also the button's `aria-label`, and the state adds the colon
 * itself.
 */
export const notificationsText = textTable({
  title: shared.notifications,
  count: { am: '{n} ማሳወቂያ', en: '{n} notification{s}', om: 'Beeksisa {n}', ti: '{n} መፍለጢ' },
  seconds: { am: 'አሁን', en: '{n}s', om: 'amma', ti: 'ሕጂ' },
  minutes: shared.countedMinutes,
  hours: shared.countedHours,
  days: shared.countedDays,
  weeks: { am: '{n} ሳምንት', en: '{n}w', om: 'torban {n}', ti: '{n} ሰሙን' },
  readAll: { am: 'ሁሉንም ✓', en: 'All ✓', om: 'Hunda ✓', ti: 'ኩሉ ✓' },
  readAllLong: {
    am: 'ሁሉንም እንደተነበበ ምልክት አድርግ',
    en: 'Mark all as read',
    om: 'Hunda akka dubbifameetti mallatteessi',
    ti: 'ንኹሉ ከም ዝተነበበ ምልክት ግበር',
  },
  allRead: {
    am: '✅ ሁሉም እንደተነበበ ምልክት ተደርጓል',
    en: '✅ All marked as read',
    om: '✅ Hundi akka dubbifameetti mallatteeffameera',
    ti: '✅ ኩሉ ከም ዝተነበበ ምልክት ተገይሩ',
  },
  failed: {
    am: 'ማሳወቂያዎችን ማምጣት አልተቻለም፦ ',
    en: 'Could not load the notifications: ',
    om: "Beeksisoota fe'uu hin dandeenye: ",
    ti: 'መፍለጢታት ምጽዓን ኣይተኻእለን፦ ',
  },
  empty: {
    am: 'ምንም ማሳወቂያ የለም',
    en: 'No notifications yet',
    om: 'Ammallee beeksisni hin jiru',
    ti: 'ገና መፍለጢ የለን',
  },
  emptyHint: {
    am: 'አዲስ ማሳወቂያ ሲመጣ እዚህ ይታያል',
    en: 'New ones will show here',
    om: "Beeksisni haaraan yeroo dhufu asitti mul'ata",
    ti: 'ሓድሽ መፍለጢ ምስ መጸ ኣብዚ ይርአ',
  },
  refresh: shared.refresh,
  unread: { am: 'ያልተነበበ', en: 'Unread', om: 'Kan hin dubbifamne', ti: 'ዘይተነበበ' },
});
