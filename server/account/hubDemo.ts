import { demoData } from '../core/demo';
import { sql } from '../core/sql';
import { demoPicture } from '../home/pictures';

const year = new Date().getFullYear();

/** Each kind in the order of the page. */
const items = [
  {
    kind: 'experience',
    title: 'ሊደር እና አሰልጣኝ',
    subtitle: 'የራሴ ቡድን፣ አዲስ አበባ',
    description: 'አራት ሌጎችን እመራለሁ፤ አዲስ IBOዎች የመጀመሪያ 30 ቀናቸውን ከእኔ ጋር ይሰራሉ።',
    start_year: `${year - 5}`,
    is_current: true,
  },
  {
    kind: 'experience',
    title: 'የሂሳብ መምህርት',
    subtitle: 'ሁለተኛ ደረጃ ትምህርት ቤት',
    description: 'ስምንት ዓመት አስተምሬያለሁ። ትዕግስትንና በቀላሉ ማስረዳትን የተማርኩት እዚያ ነው።',
    start_year: `${year - 13}`,
    end_year: `${year - 5}`,
  },
  {
    kind: 'book',
    title: 'የመጀመሪያው ዓመት',
    subtitle: 'ለአዲስ IBOዎች የተጻፈ መመሪያ',
    description: 'በመጀመሪያ ዓመቴ የሰራኋቸው ስህተቶችና ከእያንዳንዳቸው የተማርኩት።',
    start_year: `${year - 2}`,
  },
  {
    kind: 'training',
    title: 'የመሪነት ስልጠና',
    subtitle: 'በየሦስት ወሩ፣ በአካል',
    description: 'ሁለት ቀን፣ እስከ 40 ሰው። ግብ ማውጣት፣ ክትትል እና ቡድን መምራት።',
    start_year: `${year - 3}`,
    image: 'training',
  },
  {
    kind: 'award',
    title: 'የዓመቱ ምርጥ ቡድን',
    subtitle: 'የአመራር ቀን',
    start_year: `${year - 1}`,
    image: 'recognition',
  },
  { kind: 'family', title: 'ቤተሰቤ', description: 'የምሰራው ለእነሱ ነው።', image: 'family' },
  { kind: 'photo', album: `የአመራር ቀን ${year - 1}`, image: 'event' },
  { kind: 'photo', album: `የአመራር ቀን ${year - 1}`, image: 'winner' },
];

const testimonials = [
  {
    status: 'pending',
    author_name: 'መሠረት ከበደ',
    author_title: 'ደንበኛ',
    author_phone: '+251911000417',
    body: 'ጥያቄዬን ሁሉ በትዕግስት መለሱልኝ። ሳይጫኑኝ ራሴ እንድወስን ረዱኝ።',
    hours: 5,
  },
  {
    status: 'pending',
    author_name: 'Hana M.',
    author_phone: '+251911000582',
    rating: 4,
    body: 'Her Saturday training was clear and practical. I would have liked more time for questions.',
    hours: 30,
  },
  {
    status: 'approved',
    author: 'ibo',
    author_title: 'IBO',
    body: 'በየሳምንቱ ትደውልልኛለች፤ ስወድቅም ታበረታታኛለች። የመጀመሪያዬን ሌግ የገነባሁት ከእሷ ጋር ነው።',
    hours: 200,
  },
  {
    status: 'approved',
    author: 'trainee',
    author_title: 'Leenjifamaa',
    body: "Baay'ee obsa qabdi. Waan ani hin hubanne irra deebitee natti himti.",
    hours: 700,
  },
];

/** The leader's public page, as one looks after some years of work. */
demoData(25, async (db) => {
  const leader = await db.row(sql`select id, phone from members where handle = 'leader'`);
  const names = ['event', ...items.flatMap((item) => item.image ?? [])];
  const pictures = Object.fromEntries(
    await Promise.all(names.map(async (name) => [name, (await demoPicture(name)) ?? ''])),
  );
  await db.rows(sql`
    insert into profile_files (path, member_id)
    select path, ${leader?.id} from unnest(${Object.values(pictures)}::text[]) path where path <> ''`);
  await db.rows(sql`
    insert into public_profiles (member_id, cover, profile_title, tagline, profession, bio, whatsapp, years, trainees,
      show_phone)
    values (${leader?.id}, ${pictures.event}, 'ሊደር · አሰልጣኝ · ደራሲ', 'ህልምዎን በዕቅድ፣ ዕቅድዎን በዕለት ስራ',
      'አሰልጣኝ', ${'የሂሳብ መምህርት ነበርኩ። ከስራ በኋላ በቀን አንድ ሰዓት በመስራት ጀመርኩ፤ ዛሬ ቡድኔ በአምስት ከተሞች ይሰራል።\n\nለአዲስ ሰው የምለው አንድ ነገር ነው፦ በየቀኑ ትንሽ ይስሩ፣ በየሳምንቱ ይለኩ፣ ብቻዎን አይሁኑ።'},
      ${leader?.phone}, '12', '340', true)`);
  await db.rows(sql`
    insert into portfolio_items (member_id, place, kind, title, subtitle, description, album, start_year, end_year,
      is_current, image)
    select ${leader?.id}, row_number() over (), kind, coalesce(title, ''), coalesce(subtitle, ''),
      coalesce(description, ''), coalesce(album, ''), coalesce(start_year, ''), coalesce(end_year, ''),
      coalesce(is_current, false), coalesce(${JSON.stringify(pictures)}::jsonb ->> image, '')
    from jsonb_to_recordset(${JSON.stringify(items)}::jsonb) i (kind text, title text, subtitle text, description text,
      album text, start_year text, end_year text, is_current boolean, image text)`);
  await db.rows(sql`
    insert into testimonials (member_id, kind, status, author_name, author_title, author_phone, author_photo, rating, body,
      created_at)
    select ${leader?.id}, 'text', t.status, coalesce(t.author_name, m.full_name), coalesce(author_title, ''),
      coalesce(author_phone, ''), coalesce(m.profile_photo, ''), coalesce(rating, 5), body, now() - hours * interval '1 hour'
    from jsonb_to_recordset(${JSON.stringify(testimonials)}::jsonb) t (status text, author text, author_name text,
      author_title text, author_phone text, rating int, body text, hours int) left join members m on m.handle = t.author`);
  await db.rows(sql`update profile_views set leads = 1 where member_id = ${leader?.id} and views > 5`);
});
