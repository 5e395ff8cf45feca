import { textTable } from '../../core/language';

export const hubText = textTable({
  sub: {
    am: 'የተመዘገቡ ሰልጣኞች ዝርዝር',
    en: 'List of registered trainees',
    om: "Tarree leenjifamtoota galmaa'anii",
    ti: 'ዝርዝር ዝተመዝገቡ ተመሃሮ',
  },
  trainees: { am: 'ሰልጣኞች', en: 'Trainees', om: 'Leenjifamtoota', ti: 'ተመሃሮ' },
  prospects: { am: 'ፕሮስፔክቶች', en: 'Prospects', om: 'Prospectoota', ti: 'ፕሮስፔክታት' },
  performance: { am: 'አፈጻጸም', en: 'Performance', om: 'Raawwii', ti: 'ኣፈጻጽማ' },
  reports: { am: 'ሪፖርቶች', en: 'Reports', om: 'Gabaasa', ti: 'ሪፖርታት' },
  sales: { am: 'ሽያጭ (ብር)', en: 'Sales (ETB)', om: 'Gurgurtaa (Qr.)', ti: 'መሸጣ (ብር)' },
  period1: { am: 'ዛሬ', en: 'Today', om: "Har'a", ti: 'ሎሚ' },
  period8: { am: '8 ቀን', en: '8 days', om: 'Guyyaa 8', ti: '8 መዓልቲ' },
  period30: { am: 'ወር', en: 'Month', om: "Ji'a", ti: 'ወርሒ' },
  period365: { am: 'አመት', en: 'Year', om: 'Waggaa', ti: 'ዓመት' },
  n_reports: { am: '{n} ሪፖርት', en: '{n} report{s}', om: 'Gabaasa {n}', ti: '{n} ሪፖርት' },
  n_prospects: { am: '{n} ፕሮስፔክት', en: '{n} prospect{s}', om: 'Prospect {n}', ti: '{n} ፕሮስፔክት' },
  via: { am: 'በ{name}', en: 'via {name}', om: 'karaa {name}', ti: 'ብ{name}' },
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
    am: 'በዚህ ሌጅ ላይ ምንም አባል አልተመዘገበም',
    en: 'Nobody is registered here yet',
    om: "Ammallee miseensi as galmaa'e hin jiru",
    ti: 'ኣብዚ ገና ዝተመዝገበ ኣባል የለን',
  },
});
