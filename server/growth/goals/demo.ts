import { today } from '../../core/days';
import { demoData } from '../../core/demo';
import { sql } from '../../core/sql';

const goals = [
  { area: 'family', title: 'ለወላጆቼ ቤት መስራት', why: 'እኔን ለማሳደግ ሁሉን ሰጥተዋል።', horizon: 10, priority: 1, progress: 10 },
  { area: 'vision', title: 'በከተማችን የወጣቶች ማሰልጠኛ መክፈት', why: '', horizon: 10, priority: 2, progress: 0 },
  { area: 'business', title: 'በአራቱም ሌግ ጠንካራ ቡድን መገንባት', why: '', horizon: 5, priority: 2, progress: 25 },
  { area: 'health', title: 'በሳምንት ሦስት ቀን መሮጥ', why: 'ጉልበት ሲኖረኝ ሁሉም ይቀላል።', horizon: 2, priority: 1, progress: 60 },
  { area: 'knowledge', title: '24 መጽሐፍ ማንበብ', why: '', horizon: 2, priority: 3, progress: 100 },
];

/** Those who sign in to the demo have life goals; some areas are still empty. */
demoData(29, (db) =>
  db.rows(sql`
    insert into life_goals (member_id, area, title, why, horizon, priority, progress, target_date)
    select m.id, g.*, make_date(extract(year from ${today})::int + horizon, 12, 31)
    from members m, jsonb_to_recordset(${JSON.stringify(goals)}::jsonb)
      g (area text, title text, why text, horizon int, priority int, progress int)
    where email in ('trainee@example.org', 'ibo@example.org')
    order by m.id, horizon desc, priority`),
);
