import type { Row } from '../../core/database';
import { today } from '../../core/days';
import { demoData, steadyRandom } from '../../core/demo';
import { sql } from '../../core/sql';

const habits = {
  am: {
    old_habit: 'ማታ እስከ እኩለ ሌሊት ስልክ ማየት',
    old_habit_actions: ['ስልኩን ከመኝታ ክፍል ውጭ ማስቀመጥ', 'ከምሽቱ 3:00 በኋላ ኢንተርኔት ማጥፋት'],
    new_habit: 'በየቀኑ 10 ገጽ ማንበብ',
    new_habit_actions: ['መጽሐፉን አልጋ አጠገብ ማስቀመጥ', 'ከመተኛቴ በፊት መጀመር'],
    text: 'ከስራ ስመለስ ደክሞኝ ስልኬን ይዤ እተኛለሁ።',
    reply: 'በርቱ! ዛሬ አንድ ገጽ ብቻ ያንብቡ፣ ነገ ሁለት።',
  },
  om: {
    old_habit: 'Galgala hanga halkan walakkaa bilbila ilaaluu',
    old_habit_actions: ["Bilbila kutaa ciisichaa ala kaa'uu", "Galgala sa'aatii 3:00 booda interneetii cufuu"],
    new_habit: 'Guyyaa guyyaan fuula 10 dubbisuu',
    new_habit_actions: ["Kitaaba siree bira kaa'uu", 'Osoo hin rafin dura jalqabuu'],
    text: "Yeroo hojiidhaa galu baay'ee dadhabee bilbila qabadheen rafa.",
    reply: "Jabaadhu! Har'a fuula tokko qofa dubbisi, boru lama.",
  },
};

/** Some are building a habit. For a few it got hard: most have a reply, others still wait for theirs. */
demoData(21, async (db) => {
  const random = steadyRandom(21);
  const members = await db.rows(sql`select id, full_name from members order by id`);
  const challenges: Row[] = members.flatMap(({ id, full_name }) => {
    if (random() >= 0.6) return [];
    const days = 5 + Math.floor(random() * 60);
    return [{ member_id: id, days, ...habits[/[a-z]/i.test(full_name) ? 'om' : 'am'] }];
  });
  const sent = sql`jsonb_to_recordset(${JSON.stringify(challenges)}::jsonb)`;
  await db.rows(sql`
    insert into habit_challenges (member_id, old_habit, old_habit_actions, new_habit, new_habit_actions, started_on)
    select member_id, old_habit, old_habit_actions, new_habit, new_habit_actions, ${today} - days
    from ${sent} c (member_id int, old_habit text, old_habit_actions text[], new_habit text, new_habit_actions text[],
      days int)`);
  // Most days are kept; a few were not logged at all, yesterday by some.
  await db.rows(sql`
    insert into habit_days (challenge_id, day, done)
    select id, ${today} - ago, (ago + id) % 13 > 0 from habit_challenges, generate_series(1, 65) ago
    where ${today} - ago >= started_on and (ago + id * 3) % 17 > 0`);
  await db.rows(sql`
    insert into habit_struggles (challenge_id, day, text, told_at, reply, replied_by, replied_at)
    select h.id, ${today} - started_on - 1, text, now() - interval '2 days',
      case when answered then reply end, case when answered then m.sponsor_id end,
      case when answered then now() - interval '1 day' end
    from habit_challenges h join members m on m.id = member_id
      join ${sent} c (member_id int, text text, reply text) using (member_id), lateral (select h.id % 4 > 0 as answered) a
    where h.id % 2 = 0 and m.sponsor_id is not null`);
});
