import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

export const pageText = textTable({
  today: shared.today,
  dream_rem: { am: 'ህልምዎ', en: 'Your dream', om: 'Abjuu kee', ti: 'ሕልምኹም' },
  trainee_title: { ...shared.todaysTasks, om: "Hojii har'aa" },
  training: shared.training,
  trainee_report: { ...shared.dailyReport, en: 'Daily report' },
  mental: shared.mentalBank,
  trainee_done: {
    am: '🎉 የዛሬውን ሁሉ ጨርሰዋል!',
    en: '🎉 All done for today!',
    om: "🎉 Har'a hunda xumurteetta!",
    ti: '🎉 ናይ ሎሚ ኩሉ ዛዚምኩም!',
  },
  tip: {
    am: 'በየቀኑ ምሽት ምንም እንቅስቃሴ ከሌለ ህልምዎን እናስታውስዎታለን 🌟',
    en: 'If there is no activity by evening, we remind you of your dream 🌟',
    om: 'Galgala sochiin yoo hin jirre abjuu kee si yaadachiifna 🌟',
    ti: 'ምሸት ንጥፈት እንተዘይብሉ ሕልምኹም ነዘኻኽረኩም 🌟',
  },
});
