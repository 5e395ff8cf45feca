import { demoData } from '../core/demo';
import { sql } from '../core/sql';
import { type Notice, storeNotice } from './notify';

/** Newest last: hours ago, and what was told. The last ones are still unread. */
const told: [hours: number, notice: Notice][] = [
  [
    150,
    {
      type: 'approved',
      title: {
        am: '🎉 እንኳን ደህና መጡ!',
        en: '🎉 Welcome!',
        om: '🎉 Baga nagaan dhuftan!',
        ti: '🎉 እንቋዕ ብደሓን መጻእኩም!',
      },
      message: {
        am: 'አካውንትዎ ፀድቋል። የመጀመሪያ ፕሮስፔክትዎን ይጨምሩ።',
        en: 'Your account is approved. Add your first prospect.',
        om: "Herregni kee mirkanaa'eera. Prospect kee isa jalqabaa dabali.",
        ti: 'ኣካውንትኩም ጸዲቑ። ነቲ ቀዳማይ ፕሮስፔክትኩም ወስኹ።',
      },
      link_type: 'prospect',
    },
  ],
  [
    76,
    {
      type: 'event',
      title: {
        am: '📅 የቡድን ስብሰባ ቅዳሜ ከጠዋቱ 3:00',
        en: '📅 Team meeting on Saturday at 9:00 AM',
        om: "📅 Walga'ii garee Sanbata ganama sa'aatii 3:00",
        ti: '📅 ኣኼባ ጉጅለ ቀዳም ንግሆ ሰዓት 3:00',
      },
      message: {
        am: 'በካላንደርዎ ላይ ተቀምጧል።',
        en: 'It is in your calendar.',
        om: "Kaalaandarii kee irratti olkaa'ameera.",
        ti: 'ኣብ ካለንደርኩም ተዓቂቡ ኣሎ።',
      },
      link_type: 'event',
    },
  ],
  [
    27,
    {
      type: 'viral',
      title: {
        am: '📣 አዲስ ልጥፍ ከሊደርዎ',
        en: '📣 A new post from your leader',
        om: '📣 Barreeffama haaraa hogganaa kee irraa',
        ti: '📣 ሓድሽ ጽሑፍ ካብ መራሒኹም',
      },
      message: {
        am: 'ያንብቡትና ለቡድንዎ ያጋሩት።',
        en: 'Read it and share it with your team.',
        om: 'Dubbisiitii garee keetiif qoodi.',
        ti: 'ኣንብብዎ እሞ ንጉጅለኹም ኣካፍልዎ።',
      },
      link_type: 'viral',
    },
  ],
  [
    5,
    {
      type: 'prospect_overdue',
      title: {
        am: '⚠️ ጊዜያቸው ያለፈ ክትትሎች አሉ',
        en: '⚠️ Some follow-ups are overdue',
        om: '⚠️ Hordoffiin yeroon isaa darbe jira',
        ti: '⚠️ ግዜኦም ዝሓለፉ ክትትላት ኣለዉ',
      },
      message: {
        am: 'ዛሬ ይደውሉላቸው፣ እየጠበቁ ነው።',
        en: 'Call them today, they are waiting.',
        om: "Har'a itti bilbili, si eegaa jiru.",
        ti: 'ሎሚ ደውሉሎም፣ ይጽበዩ ኣለዉ።',
      },
      link_type: 'prospect',
    },
  ],
  [
    1,
    {
      type: 'report',
      title: {
        am: '📝 የዛሬውን ሪፖርት ገና አልላኩም',
        en: "📝 You have not sent today's report yet",
        om: "📝 Gabaasa har'aa ammallee hin ergine",
        ti: '📝 ናይ ሎሚ ሪፖርት ገና ኣይሰደድኩምን',
      },
      message: {
        am: 'ሁለት ደቂቃ ብቻ ይወስዳል።',
        en: 'It takes two minutes.',
        om: 'Daqiiqaa lama qofa fudhata.',
        ti: 'ክልተ ደቒቕ ጥራይ ይወስድ።',
      },
      link_type: 'daily_report',
    },
  ],
];

demoData(40, async (db) => {
  const members = (await db.rows(sql`select id from members`)).map((row) => row.id);
  for (const [hours, notice] of told)
    await storeNotice(db, members, notice, {
      created_at: new Date(Date.now() - hours * 3_600_000).toISOString(),
      is_read: hours > 24,
    });
});
