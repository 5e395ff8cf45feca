import type { Row } from '../core/database';
import { demoData } from '../core/demo';
import { sql } from '../core/sql';
import { demoPicture } from '../home/pictures';

const dreams = [
  {
    category: 'house',
    picture: 'house',
    am: ['የራሴ ቤት', 'ሦስት መኝታ ቤት፣ ትንሽ የአትክልት ቦታና ለእናቴ አንድ ክፍል።'],
    om: ['Mana mataa koo', 'Kutaa ciisichaa sadii, iddoo biqiltuu xiqqoo fi haadha kootiif kutaa tokko.'],
  },
  {
    category: 'travel',
    picture: 'travel',
    am: ['ላሊበላን ከቤተሰቤ ጋር መጎብኘት', 'ገና በዓልን እዚያ እናከብራለን።'],
    om: ['Maatii koo wajjin Lalibalaa daawwachuu', 'Ayyaana Qillee achitti kabajna.'],
  },
  {
    category: 'car',
    picture: 'car',
    am: ['ለቤተሰቤ የሚሆን መኪና', 'በየሳምንቱ ልጆቼን ይዤ ወደ ሀይቅ።'],
    om: ['Konkolaataa maatii kootiif', 'Torban torbaniin ijoollee koo fudhadhee gara haroo.'],
  },
  {
    category: 'family',
    picture: 'school',
    am: ['ልጆቼን ጥሩ ትምህርት ቤት ማስተማር', 'የሚወዱትን ይማራሉ፣ ስለ ክፍያ አላስብም።'],
    om: ['Ijoollee koo mana barumsaa gaarii barsiisuu', "Waan jaallatan baratu, waa'ee kaffaltii hin yaadda'u."],
  },
  {
    category: 'business',
    picture: 'business',
    am: ['የራሴን ሱቅ መክፈት', 'በሰፈሬ፣ በስሜ።'],
    om: ['Suuqii mataa koo banuu', 'Naannoo kootti, maqaa kootiin.'],
  },
  {
    category: 'family',
    picture: 'family',
    am: ['ከቤተሰቤ ጋር ተጨማሪ ጊዜ', 'እሁድ ሙሉ ቀን የእኛ ነው፣ ስልክ የለም።'],
    om: ['Maatii koo wajjin yeroo dabalataa', 'Dilbanni guutuun kan keenya, bilbilli hin jiru.'],
  },
  {
    category: 'others',
    picture: 'farm',
    am: ['የአባቴን እርሻ ማስፋት', 'ትራክተር፣ የውሃ ጉድጓድና ለመንደሩ ስራ።'],
    om: ["Qonna abbaa kootii bal'isuu", 'Tiraaktara, boolla bishaanii fi hojii gandaaf.'],
  },
] as const;

/** Everybody dreams; one dream of each has come true. */
demoData(21, async (db) => {
  const members = await db.rows(sql`select id, email, full_name from members order by id`);
  const pictures = await Promise.all(dreams.map((dream) => demoPicture(dream.picture)));
  const year = new Date().getFullYear();
  const rows: Row[] = [];
  for (const member of members) {
    const language = /[a-z]/i.test(member.full_name) ? 'om' : 'am';
    const count = member.email.startsWith('member') ? 2 : 5;
    for (let number = 0; number < count; number++) {
      const place = (number + member.id) % dreams.length;
      const dream = dreams[place] as (typeof dreams)[number];
      const [title, description] = dream[language];
      rows.push({
        member_id: member.id,
        title,
        description,
        category: dream.category,
        target_date: `${year + 1 + ((number * 2 + member.id) % 4)}-12-31`,
        images: pictures[place] ? [pictures[place]] : [],
        completed_at: number === 4 ? new Date(Date.now() - 40 * 86_400_000) : null,
      });
    }
  }
  await db.rows(sql`
    insert into dreams (member_id, title, description, category, target_date, images, completed_at)
    select * from jsonb_to_recordset(${JSON.stringify(rows)}::jsonb) d (member_id int, title text, description text,
      category text, target_date date, images text[], completed_at timestamptz)`);
  await db.rows(sql`
    insert into goals (member_id, period, income, sales, recruits, awards)
    select id, period, income * size, sales * size, recruits * size, awards from members,
      (values ('yearly', 3600, 4800, 48, 'Dubai'), ('monthly', 300, 400, 4, ''), ('weekly', 75, 100, 1, ''))
        goal (period, income, sales, recruits, awards),
      lateral (select case role when 'ibo' then 1 else 2 end as size) s
    where role in ('ibo', 'leader', 'super_admin')`);
});
