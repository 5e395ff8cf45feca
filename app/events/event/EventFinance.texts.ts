/*
 * Holds the wording of the finance part of an event: income, expenses and profit, sales by payment
 * method and by referrer, the expense form and the expense categories. `categoryText` turns a
 * stored category into words, while the other texts are looked up by their key.
 */
import { expenseFields } from '../../../common/events/expense';
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * The last entries, from `hall` to `other`, are found by the category's own value, so their keys
 * must match the choices in `expenseFields`; a new choice needs an entry here as well. In `came`
 * the four counts are named placeholders, and the caller has to hand over all of them.
 * `net_pending` replaces `net` while some money is still waiting.
 */
export const financeText = textTable({
  income: { am: 'ገቢ', en: 'Income', om: 'Galii', ti: 'እቶት' },
  expenses: { am: 'ወጪ', en: 'Expenses', om: 'Baasii', ti: 'ወጻኢ' },
  net: { am: '📈 የተጣራ ትርፍ', en: '📈 Net profit', om: "📈 Bu'aa qulqulluu", ti: '📈 ጽሩይ መኽሰብ' },
  net_pending: {
    am: '📈 የተጣራ ትርፍ · ⏳ {sum} በመጠባበቅ',
    en: '📈 Net profit · ⏳ {sum} waiting',
    om: "📈 Bu'aa qulqulluu · ⏳ {sum} eegaa jira",
    ti: '📈 ጽሩይ መኽሰብ · ⏳ {sum} ይጽበ ኣሎ',
  },
  by_method: { am: '💳 በክፍያ መንገድ', en: '💳 By payment method', om: '💳 Karaa kaffaltiitiin', ti: '💳 ብመንገዲ ክፍሊት' },
  items: { am: '🧾 ወጪዎች', en: '🧾 Expenses', om: '🧾 Baasiiwwan', ti: '🧾 ወጻኢታት' },
  record: { am: 'ወጪ መዝግብ', en: 'Add', om: 'Galmeessi', ti: 'መዝግብ' },
  no_items: {
    am: 'ገና ወጪ አልተመዘገበም',
    en: 'No expense recorded yet',
    om: 'Ammallee baasiin hin galmoofne',
    ti: 'ገና ወጻኢ ኣይተመዝገበን',
  },
  referrers: {
    am: '🏆 በማን ሊንክ (የIBOዎች ሽያጭና ክትትል)',
    en: "🏆 Through whose link (IBOs' sales and follow-up)",
    om: "🏆 Liinkii eenyuutiin (gurgurtaa fi hordoffii IBO'wwanii)",
    ti: '🏆 ብናይ መን ሊንክ (መሸጣን ክትትልን IBOታት)',
  },
  direct: {
    am: '— ቀጥታ / በር ላይ',
    en: '— Directly / at the door',
    om: '— Kallattiin / balbala irratti',
    ti: '— ብቐጥታ / ኣብ ኣፍ ደገ',
  },
  came: {
    am: '✅ {completed} ጨረሱ · 🟢 {inside} ውስጥ · 🔴 {left} አቋረጡ · ⚪ {not_arrived}',
    en: '✅ {completed} finished · 🟢 {inside} inside · 🔴 {left} left early · ⚪ {not_arrived}',
    om: '✅ {completed} xumuran · 🟢 {inside} keessa · 🔴 {left} addaan kutan · ⚪ {not_arrived}',
    ti: '✅ {completed} ወዲኦም · 🟢 {inside} ውሽጢ · 🔴 {left} ኣቋሪጾም · ⚪ {not_arrived}',
  },

  new: { am: '🧾 ወጪ መዝግብ', en: '🧾 Add an expense', om: '🧾 Baasii galmeessi', ti: '🧾 ወጻኢ መዝግብ' },
  edit: { am: '✏️ ወጪ', en: '✏️ Expense', om: '✏️ Baasii', ti: '✏️ ወጻኢ' },
  title: { am: 'ምን ላይ ወጣ? *', en: 'What was it for? *', om: "Maaliif ba'e? *", ti: 'ንምንታይ ወጺኡ? *' },
  amount: { am: 'መጠን (ብር) *', en: 'Amount (ETB) *', om: 'Hamma (qarshii) *', ti: 'መጠን (ብር) *' },
  note: shared.note,
  delete: shared.signedDelete,
  save: shared.signedSave,
  missing: {
    am: '⚠️ ስምና መጠን ያስገቡ',
    en: '⚠️ Enter what it was for and the amount',
    om: "⚠️ Maaliif akka ba'eefi hamma isaa galchi",
    ti: '⚠️ ንምንታይ ከም ዝወጸን መጠኑን ኣእትዉ',
  },

  hall: { am: '🏛️ አዳራሽ', en: '🏛️ Hall', om: '🏛️ Galma', ti: '🏛️ ኣዳራሽ' },
  food: { am: '🍽️ ምግብ', en: '🍽️ Food', om: '🍽️ Nyaata', ti: '🍽️ ምግቢ' },
  print: { am: '🖨️ ህትመት', en: '🖨️ Printing', om: '🖨️ Maxxansa', ti: '🖨️ ሕትመት' },
  transport: { am: '🚗 ትራንስፖርት', en: '🚗 Transport', om: '🚗 Geejjiba', ti: '🚗 መጓዓዝያ' },
  ads: { am: '📢 ማስታወቂያ', en: '📢 Advertising', om: '📢 Beeksisa', ti: '📢 ምልክታ' },
  gift: { am: '🎁 ሽልማት', en: '🎁 Prizes', om: '🎁 Badhaasa', ti: '🎁 ሽልማት' },
  staff: { am: '👥 አሰልጣኝ', en: '👥 Trainers', om: '👥 Leenjistoota', ti: '👥 ኣሰልጠንቲ' },
  other: { am: '📦 ሌላ', en: '📦 Other', om: '📦 Kan biraa', ti: '📦 ካልእ' },
});

/**
 * Taken from the field's own definition, so there is no second list to keep in step.
 */
export const expenseCategories = expenseFields.category.choices;

/**
 * A category outside the choices is shown as it was stored, behind the box sign: 'music', if it is
 * no choice, gives '📦 music'. The check also keeps a category called 'title' or 'note' from being
 * looked up among the form's labels, which share this table.
 */
export const categoryText = (category: string): string =>
  expenseCategories.some((each) => each === category) ? financeText.any(category) : `📦 ${category}`;
