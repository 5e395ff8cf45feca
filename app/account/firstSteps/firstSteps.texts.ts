import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/** Of the card on the home. The member's own page and the leader's view of the team say much of it, too. */
export const stepsText = textTable({
  title: { am: 'የስኬት መንገድዎ', en: 'Your success path', om: "Karaa milkaa'ina kee", ti: 'መንገዲ ዓወትኩም' },
  team: { am: 'የቡድኔ መንገድ', en: 'My team path', om: 'Karaa garee koo', ti: 'መንገዲ ጉጅለይ' },
  dream: shared.dream,
  prospects: { am: 'ፕሮስፔክት', en: 'Prospects', om: 'Prospect', ti: 'ፕሮስፔክት' },
  goal: shared.goal,
  daily: { am: 'በየቀኑ', en: 'Daily', om: 'Guyyaa guyyaan', ti: 'መዓልታዊ' },
  step_dream: { am: 'ህልምዎን ያስገቡ', en: 'Add your dream', om: 'Abjuu kee galchi', ti: 'ሕልምኹም ኣእትዉ' },
  step_prospects: {
    am: 'ቢያንስ {t} ፕሮስፔክቶች',
    en: 'At least {t} prospects',
    om: 'Yoo xiqqaate prospect {t}',
    ti: 'እንተወሓደ {t} ፕሮስፔክት',
  },
  step_goal: { am: 'ግብዎን ያስቀምጡ', en: 'Set your goals', om: "Kaayyoo kee kaa'i", ti: 'ዕላማኹም ኣቐምጡ' },
  next: { am: 'ቀጣዩ እርምጃ', en: 'Next step', om: 'Tarkaanfii itti aanu', ti: 'ዝቕጽል ስጉምቲ' },
  go: { am: 'አሁን ጀምር', en: 'Start now', om: 'Amma jalqabi', ti: 'ሕጂ ጀምር' },
  report: { ...shared.dailyReport, en: 'Daily report' },
  todo: { am: 'To-Do', en: 'To-Do', om: 'To-Do', ti: 'To-Do' },
  inactive: { am: 'ዛሬ አልተንቀሳቀሰም', en: 'No activity today', om: "Har'a hin sochoone", ti: 'ሎሚ ኣይተንቀሳቐሰን' },
  members: { am: '{n} አባል', en: '{n} member{s}', om: 'Miseensa {n}', ti: '{n} ኣባል' },
  where: {
    am: 'በየደረጃው ስንት አባላት እንዳሉ፦',
    en: 'How many members are at each step:',
    om: 'Sadarkaa tokkoon tokkoon irra miseensi meeqa akka jiru:',
    ti: 'ኣብ ነፍሲ ወከፍ ደረጃ ክንደይ ኣባላት ከም ዘለዉ፦',
  },
  trainee: { am: 'ሰልጣኝ', en: 'Trainee', om: 'Leenji\u00adfamaa', ti: 'ተመሃራይ' },
  left: { am: '{n} ቀርተዋል', en: '{n} to go', om: '{n} hafe', ti: '{n} ተሪፎም' },
  steps_done: { am: '{d}/3 ደረጃ', en: '{d}/3 steps', om: 'Sadarkaa {d}/3', ti: '{d}/3 ደረጃ' },
});
