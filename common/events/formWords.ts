/** What a leader fills in of an event, in the app and under `/admin/`. */
export const formWords = {
  event: { am: '🎉 ዝግጅት / ፕሮግራም', en: '🎉 Event', om: '🎉 Sagantaa', ti: '🎉 መደብ / ፕሮግራም' },
  venue: { am: 'ቦታ', en: 'Venue', om: 'Bakka', ti: 'ቦታ' },
  poster: { am: '🖼️ ፖስተር', en: '🖼️ Poster', om: '🖼️ Poostarii', ti: '🖼️ ፖስተር' },
  sessions: {
    am: '🕘 ክፍለ ጊዜዎች (ለበር ላይ ክትትል)',
    en: '🕘 Sessions (for the door)',
    om: '🕘 Kutaalee yeroo (hordoffii balbalaaf)',
    ti: '🕘 ክፍለ ግዜታት (ንክትትል ኣፍ ደገ)',
  },
  from: { am: '▶️ መጀመሪያ', en: '▶️ Start', om: '▶️ Jalqaba', ti: '▶️ መጀመርታ' },
  to: { am: '⏹ መጨረሻ', en: '⏹ End', om: '⏹ Dhuma', ti: '⏹ መወዳእታ' },
  price: { am: 'ዋጋ (ETB)', en: 'Price (ETB)', om: 'Gatii (ETB)', ti: 'ዋጋ (ETB)' },
  includes: {
    am: 'ምን ያካትታል? (አማራጭ)',
    en: 'What is included? (optional)',
    om: 'Maal of keessaa qaba? (filannoo)',
    ti: 'እንታይ የጠቓልል? (ኣማራጺ)',
  },
  pay_phone: { am: 'የቴሌብር ቁጥር *', en: 'Telebirr number *', om: 'Lakkoofsa Telebirr *', ti: 'ቁጽሪ ቴሌብር *' },
  pay_name: {
    am: 'የአካውንቱ ባለቤት ስም',
    en: "Account holder's name",
    om: 'Maqaa abbaa herregaa',
    ti: 'ስም ዋና ኣካውንት',
  },
  pay_note: {
    am: 'የክፍያ መመሪያ (አማራጭ)',
    en: 'How to pay (optional)',
    om: 'Qajeelfama kaffaltii (filannoo)',
    ti: 'መምርሒ ክፍሊት (ኣማራጺ)',
  },
  most: {
    am: 'አንድ ሰው በአንድ ጊዜ ቢበዛ የሚገዛው',
    en: 'Most tickets one person can buy at once',
    om: "Namni tokko yeroo tokkotti yoo baay'ate kan bitu",
    ti: 'ሓደ ሰብ ኣብ ሓደ ግዜ እንተበዝሐ ዝገዝኦ',
  },
  announce: {
    am: '📣 ለቡድኑ አሳውቅ + 🚀 Viral Engine',
    en: '📣 Tell the team + 🚀 Viral Engine',
    om: '📣 Garee beeksisi + 🚀 Injinii vaayiraalii',
    ti: '📣 ንጉጅለ ኣፍልጥ + 🚀 Viral Engine',
  },
  closed: { am: '🔒 ሽያጩ ተዘግቷል', en: '🔒 Sales are closed', om: '🔒 Gurgurtaan cufameera', ti: '🔒 መሸጣ ተዓጽዩ' },
  past: { am: '⌛ ያለፈ ዝግጅት', en: '⌛ Past event', om: '⌛ Sagantaa darbe', ti: '⌛ ዝሓለፈ መደብ' },
  draft: { am: '📝 ረቂቅ', en: '📝 Draft', om: '📝 Wixinee', ti: '📝 ንድፊ' },
};
