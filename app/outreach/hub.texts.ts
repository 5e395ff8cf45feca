import { textTable } from '../core/language';

const hubTexts = textTable({
  st_pending: { am: 'በመጠባበቅ ላይ', en: 'Waiting', om: 'Eegaa jira', ti: 'ይጽበ ኣሎ' },
  st_sent: { am: 'ተልኳል', en: 'Sent', om: 'Ergameera', ti: 'ተላኢኹ' },
  st_skipped: { am: 'ታልፏል', en: 'Skipped', om: 'Irra darbameera', ti: 'ተሓሊፉ' },
  st_failed: { am: 'አልተላከም', en: 'Failed', om: 'Hin ergamne', ti: 'ኣይተላእከን' },
  st_scheduled: { am: 'ሰዓት ተይዞለታል', en: 'Scheduled', om: 'Yeroon qabameera', ti: 'ሰዓት ተታሒዙሉ' },
  st_sending: { am: 'በሂደት ላይ', en: 'In progress', om: 'Adeemsa irra', ti: 'ኣብ መስርሕ' },
  st_cancelled: { am: 'ተሰርዟል', en: 'Cancelled', om: 'Haqameera', ti: 'ተሰሪዙ' },
});

/** The communication hub's text for a key, which may be made from data; without a text it is the key itself. */
export const hubLabel = hubTexts.any;
