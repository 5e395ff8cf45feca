import { textOf } from './language';

/** What is said when no answer came; behind it stands what may help, for who asks. */
export const unreachable = {
  said: {
    am: 'ግንኙነት የለም። ኢንተርኔትዎን አይተው እንደገና ይሞክሩ።',
    en: 'No connection. Check your internet and try again.',
    om: "Walitti hidhamni hin jiru. Interneetii kee ilaaliitii irra deebi'ii yaali.",
    ti: 'ርክብ የለን። ኢንተርነትኩም ርኣዩ እሞ እንደገና ፈትኑ።',
  },
  advice: {
    am: 'ሰርቨሩን ማግኘት አልተቻለም። Wi-Fi ወይም ሞባይል ዳታዎ በእርግጥ ኢንተርኔት እንዳለው ያረጋግጡ (ብራውዘር ከፍተው ይሞክሩ)። የሕዝብ Wi-Fi ላይ ከሆኑ መጀመሪያ እዚያ መግባት ሊያስፈልግ ይችላል።',
    en: 'Cannot reach the server. Please check that your Wi-Fi or mobile data actually has internet access (open a browser to test). If you are on public Wi-Fi, you may need to log in first.',
    om: "Sarvaricha bira ga'uun hin danda'amne. Wi-Fi yookaan daataan mobaayilaa kee interneetii qabaachuu isaa ilaali (biraawzarii banii yaali). Wi-Fi ummataa irra yoo jiraatte, dura seenuun si barbaachisa ta'a.",
    ti: 'ሰርቨር ክርከብ ኣይተኻእለን። Wi-Fi ወይ ሞባይል ዳታኹም ብርግጽ ኢንተርነት ከም ዘለዎ ኣረጋግጹ (ብራውዘር ከፊትኩም ፈትኑ)። ኣብ ህዝባዊ Wi-Fi እንተዀንኩም ቅድም ክትኣትዉ የድልየኩም ይኸውን።',
  },
};
export const tooSlow = {
  said: {
    am: 'ኢንተርኔቱ በጣም ቀርፋፋ ነው። እንደገና ይሞክሩ።',
    en: 'The internet is too slow. Please try again.',
    om: "Interneetiin baay'ee suuta jira. Irra deebi'ii yaali.",
    ti: 'ኢንተርነት ኣዝዩ ቀስ ኢሉ ኣሎ። እንደገና ፈትኑ።',
  },
  advice: {
    am: 'በWi-Fi ላይ ከሆኑ ሞባይል ዳታ ይሞክሩ።',
    en: 'If you are on Wi-Fi, try mobile data. Slow Wi-Fi or DNS issues can cause this.',
    om: 'Wi-Fi irra yoo jiraatte daataa mobaayilaa yaali.',
    ti: 'ኣብ Wi-Fi እንተዀንኩም ሞባይል ዳታ ፈትኑ።',
  },
};

/** Which of them a message tells of, whatever sign it begins with. */
export const networkFailureIn = (message: string) =>
  [unreachable, tooSlow].find(({ said }) => message.endsWith(textOf(said)));
