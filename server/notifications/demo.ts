/*
 * Gives demo members an inbox with a past: four notices, each stored for those who can use it and
 * dated back from now. Everything goes through `storeNotice`, which writes inbox lines and sends
 * no push, so filling the demo makes no phone ring. The list has to run from oldest to newest,
 * because the inbox sorts by id and not by date.
 */
import * as shared from '../../common/sharedWords';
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
        am: 'አካውንትዎ ዝግጁ ነው። የመጀመሪያ ፕሮስፔክትዎን ይጨምሩ።',
        en: 'Your account is ready. Add your first prospect.',
        om: 'Herregni kee qophiidha. Prospect kee isa jalqabaa dabali.',
        ti: 'ኣካውንትኩም ድሉው እዩ። ነቲ ቀዳማይ ፕሮስፔክትኩም ወስኹ።',
      },
      link_type: 'prospect',
    },
  ],
  [
    76,
    {
      type: 'calendar',
      title: {
        am: '📅 ወርሃዊ ስብሰባ',
        en: '📅 Monthly meeting',
        om: "📅 Walga'ii ji'aa",
        ti: '📅 ወርሓዊ ኣኼባ',
      },
      message: {
        am: 'በካላንደርዎ ላይ ተቀምጧል።',
        en: 'It is in your calendar.',
        om: "Kaalaandarii kee irratti olkaa'ameera.",
        ti: 'ኣብ ካለንደርኩም ተዓቂቡ ኣሎ።',
      },
      link_type: 'calendar',
    },
  ],
  [
    20,
    {
      type: 'viral',
      title: shared.newPost,
      message: {
        am: 'ያንብቡትና ያጋሩት።',
        en: 'Read it and share it.',
        om: 'Dubbisiitii qoodi.',
        ti: 'ኣንብብዎ እሞ ኣካፍልዎ።',
      },
      link_type: 'viral',
    },
  ],
  [
    1,
    {
      type: 'prospect',
      title: {
        am: '📞 ዛሬ ለማን ይደውላሉ?',
        en: '📞 Who will you call today?',
        om: "📞 Har'a eenyuuf bilbilta?",
        ti: '📞 ሎሚ ንመን ክትድውሉ ኢኹም?',
      },
      message: {
        am: 'ክትትሎችዎ በፕሮስፔክት ዝርዝርዎ ውስጥ አሉ።',
        en: 'Your follow-ups are in your list of prospects.',
        om: 'Hordoffiin kee tarree prospectoota keetii keessa jira.',
        ti: 'ክትትላትኩም ኣብ ዝርዝር ፕሮስፔክታትኩም ኣለዉ።',
      },
      link_type: 'prospect',
    },
  ],
];

demoData(40, async (db) => {
  const members = await db.rows(sql`select id, role from members`);
  // Awaited one after the other to keep that order of ids. The entry of 76 hours is dated 76 ×
  // 3,600,000 ms back and, being above 24, stored as read; those of 20 hours and 1 hour stay
  // unread.
  for (const [hours, notice] of told) {
    // Trainees have no prospects yet.
    const readers = members.filter(({ role }) => role !== 'trainee' || notice.link_type !== 'prospect');
    // One call stores a notice for all these ids together, and `storeNotice` itself leaves out
    // members who are blocked.
    const ids = readers.map(({ id }) => id);
    await storeNotice(db, ids, notice, {
      created_at: new Date(Date.now() - hours * 3_600_000).toISOString(),
      is_read: hours > 24,
    });
  }
});
