import * as shared from '../../common/sharedWords';
/** For strangers, beside what the app's own pages of events say. */
export const texts = {
  next: shared.continue,
  change: { am: '← ትኬት ቀይር', en: '← Change the ticket', om: '← Tikeetii jijjiiri', ti: '← ቲኬት ቀይር' },
  buyer: { am: 'ስምዎና ስልክዎ', en: 'Your name and phone', om: 'Maqaa fi bilbila kee', ti: 'ስምኩምን ስልክኹምን' },
  others: { am: 'ከእርስዎ ጋር የሚመጡ', en: 'Who comes with you', om: 'Warra si waliin dhufan', ti: 'ምሳኹም ዝመጹ' },
  otherPhone: { am: 'ስልክ (አማራጭ)', en: 'Phone (optional)', om: 'Bilbila (filannoo)', ti: 'ስልኪ (ኣማራጺ)' },
  here: {
    am: '🔒 {host} ደረሰኙን ሲያረጋግጡ QR ትኬትዎ በሚቀጥለው ገጽ ላይ ይታያል።',
    en: '🔒 Your QR ticket appears on the next page once {host} has checked the receipt.',
    om: "🔒 {host} nagahee yeroo mirkaneessan tikeetiin QR kee fuula itti aanu irratti mul'ata.",
    ti: '🔒 {host} ነቲ ቅብሊት ምስ ኣረጋገጹ QR ቲኬትኩም ኣብ ዝቕጽል ገጽ ይርአ።',
  },
  waits: shared.paymentChecked,
  thenHere: {
    am: '{host} ደረሰኙን ሲያረጋግጡ QR ትኬትዎ እዚህ ገጽ ላይ ይታያል።',
    en: 'Your QR ticket appears on this page once {host} has checked the receipt.',
    om: "{host} nagahee yeroo mirkaneessan tikeetiin QR kee fuula kana irratti mul'ata.",
    ti: '{host} ነቲ ቅብሊት ምስ ኣረጋገጹ QR ቲኬትኩም ኣብዚ ገጽ ይርአ።',
  },
  moved: {
    am: '📅 ቀኑ ወይም ቦታው ተቀይሯል',
    en: '📅 The day or place has changed',
    om: '📅 Guyyaan yookaan bakki jijjiirameera',
    ti: '📅 መዓልቲ ወይ ቦታ ተቐይሩ',
  },
  before: { am: 'ቀድሞ፦ {before}', en: 'Before: {before}', om: 'Duraan: {before}', ti: 'ቅድሚ ሕጂ፦ {before}' },
  /** Of a ticket that was cancelled. */
  ask: {
    am: 'ጥያቄ ካለዎት {host}ን ያነጋግሩ።',
    en: 'If you have a question, ask {host}.',
    om: 'Gaaffii yoo qabaatte {host} gaafadhu.',
    ti: 'ሕቶ እንተ ኣልዩኩም ን{host} ሕተቱ።',
  },
  look: { am: '🔄 አድስ', en: '🔄 Refresh', om: '🔄 Haaromsi', ti: '🔄 ሐድስ' },
  again: { am: 'እንደገና ግዛ', en: 'Buy again', om: "Irra deebi'ii biti", ti: 'እንደገና ግዛእ' },
  keep: {
    am: 'የዚህን ገጽ ሊንክ ያስቀምጡ፤ ለማንም አይስጡ። ትኬትዎ ያለው እዚህ ነው።',
    en: 'Keep the link of this page, and give it to nobody: your ticket is here.',
    om: "Liinkii fuula kanaa olkaa'i, nama biraaf hin kennin: tikeetiin kee asii jira.",
    ti: 'ሊንክ እዚ ገጽ ዓቅቡ፣ ንኻልእ ሰብ ኣይትሃቡ፦ ቲኬትኩም ኣብዚ ኣሎ።',
  },
  toWhatsApp: shared.sendToWhatsApp,
};
