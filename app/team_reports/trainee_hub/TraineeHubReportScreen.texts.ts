/*
 * Holds the words of the hub in four languages, some of them taken from the shared words. The
 * screen looks them up by key and fills in places such as `{n}`.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * The `period…` keys are put together from the numbers in `hubPeriods`, as 8 gives `period8`, so
 * both must change together. In `period365` the Amharic word stands after the spread and thereby
 * replaces the shared one.
 */
export const hubText = textTable({
  sub: {
    am: 'የተመዘገቡ ሰልጣኞች ዝርዝር',
    en: 'List of registered trainees',
    om: "Tarree leenjifamtoota galmaa'anii",
    ti: 'ዝርዝር ዝተመዝገቡ ተመሃሮ',
  },
  trainees: shared.trainees,
  prospects: shared.prospects,
  performance: shared.performance,
  reports: { am: 'ሪፖርቶች', en: 'Reports', om: 'Gabaasa', ti: 'ሪፖርታት' },
  sales: shared.salesInBirr,
  period1: shared.today,
  period8: { am: '8 ቀን', en: '8 days', om: 'Guyyaa 8', ti: '8 መዓልቲ' },
  period30: shared.month,
  period365: { ...shared.year, am: 'ዓመት' },
  n_reports: shared.countedReports,
  n_prospects: shared.countedProspects,
  via: shared.via,
  elsewhere: {
    am: 'በሌጎችዎ ውስጥ ያሉ ሌሎች ሰልጣኞች፦ {n}',
    en: 'More trainees in your legs: {n}',
    om: 'Leenjifamtoota biraa legoota kee keessa: {n}',
    ti: 'ካልኦት ተመሃሮ ኣብ ሌግታትኩም፦ {n}',
  },
  noMatch: {
    am: 'በምርጫው መሰረት አባል አልተገኘም',
    en: 'No member fits your choice',
    om: 'Filannoo kanaan miseensi hin argamne',
    ti: 'ብዝመረጽኩምዎ ኣባል ኣይተረኽበን',
  },
  empty: {
    am: 'በዚህ ሌግ ላይ ምንም አባል አልተመዘገበም',
    en: 'Nobody is registered here yet',
    om: "Ammallee miseensi as galmaa'e hin jiru",
    ti: 'ኣብዚ ገና ዝተመዝገበ ኣባል የለን',
  },
});
