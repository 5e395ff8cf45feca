/*
 * Fills the channel with five sample posts and gives each an audience of views, reactions and
 * comments. The block runs once per post, oldest first, so the posts are inserted in the order of
 * their times. Who takes part follows from arithmetic on member ids and the post's place, not from
 * chance: the same members give the same result each time.
 */
import { demoData } from '../core/demo';
import { sql } from '../core/sql';
import { demoPicture } from '../home/pictures';

/** Oldest first: how many hours ago, and the picture that goes with it. */
const posts = [
  {
    hours: 260,
    badge: 'ANNOUNCEMENT',
    picture: 'team',
    title: 'የዕለት ሪፖርት በ2 ደቂቃ',
    description: 'ሪፖርትዎን እስከ ምሽቱ 3:00 ይላኩ። ሊደርዎ በጠዋት አይቶ ይረዳዎታል።',
  },
  {
    hours: 170,
    badge: 'WINNER',
    picture: 'winner',
    title: 'የመጀመሪያ ሱቋን ከፈተች! 🎉',
    description: 'ከስምንት ወር በፊት ሰልጣኝ ነበረች። ዛሬ በሰፈሯ የራሷ ሱቅ አላት። እንኳን ደስ አለሽ!',
  },
  {
    hours: 98,
    badge: 'TRAINING',
    picture: 'training',
    title: 'Leenjii: namoota akkamitti affeerru',
    description: "Kamiisa galgala sa'aatii 1:00. Gaaffii lama qabadhuutii koottu.",
  },
  {
    hours: 50,
    badge: 'RECOGNITION',
    picture: 'recognition',
    title: 'የወሩ ምርጥ ቡድን',
    description: 'በየቀኑ ሪፖርት፣ በየቀኑ አዲስ ሰው። ወጥነት ያሸንፋል!',
  },
  {
    hours: 7,
    badge: 'VIP EVENT',
    picture: 'event',
    title: 'የአመራር ቀን፦ ቅዳሜ ከጠዋቱ 3:00',
    description: 'ከእያንዳንዱ ሌግ ሁለት ሰው ይዘው ይምጡ። ቦታው ውስን ነው።',
  },
];
const comments = ['እንኳን ደስ አላችሁ! 👏', 'Baga gammaddan!', 'እመጣለሁ 🙌', 'እንቋዕ ሓጎሰኩም!', 'ለቡድኔ አካፍያለሁ', 'Galatoomaa'];

/** The official channel, read and answered by a part of the organisation. */
demoData(22, async (db) => {
  // One author is looked up before the loop and stands under all the posts.
  const author = await db.row(sql`select id from members where role = 'super_admin'`);
  for (const [place, post] of posts.entries()) {
    const added = await db.row(sql`
      insert into posts (author_id, title, description, badge, media, created_at)
      values (${author?.id}, ${post.title}, ${post.description}, ${post.badge}, ${await demoPicture(post.picture)},
        now() - ${post.hours}::int * interval '1 hour')
      returning id`);
    // One condition serves all three inserts below, so whoever reacts or comments has also viewed
    // the post. Newer posts reach fewer: at 7 hours, 24 / 8 gives 3 and the remainders 4 to 9
    // pass, six of ten; at 50 hours the limit is 1 and eight of ten pass.
    const reached = sql`from members m where (m.id * 7 + ${place}::int) % 10 > ${Math.ceil(24 / (post.hours + 1))}::int`;
    await db.rows(sql`insert into post_views (post_id, member_id) select ${added?.id}::int, m.id ${reached}`);
    await db.rows(sql`
      insert into post_reactions (post_id, member_id) select ${added?.id}::int, m.id ${reached} and m.id % 3 = ${place % 3}::int`);
    // PostgreSQL arrays count from 1, hence the `1 +` before the remainder. A comment's age is 0
    // to 6 eighths of the post's age, so it is never older than its post nor in the future: under
    // the post of 7 hours ago the oldest is 5.25 hours old.
    await db.rows(sql`
      insert into post_comments (post_id, author_id, content, created_at)
      select ${added?.id}::int, m.id, (${comments}::text[])[1 + (m.id + ${place}::int) % ${comments.length}::int],
        now() - ${post.hours}::int * interval '1 hour' * (m.id % 7) / 8.0
      ${reached} and m.id % 11 = ${place}::int`);
  }
});
