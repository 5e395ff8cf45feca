import { demoData } from '../core/demo';
import { sql } from '../core/sql';

/** Some have done the first lessons of the first training, one a day; the demo's trainee can still begin. */
demoData(31, (db) =>
  db.rows(sql`
    insert into lesson_progress (member_id, lesson_id, position, duration, completed_at)
    select m.id, l.id, 20, 20, now() - (10 - l.number) * interval '1 day'
    from members m, lateral (
      select l.id, row_number() over (order by l.place) as number from academy_lessons l
      where module_id = (select id from academy_modules order by place limit 1)
        and readers in ('all', case m.role when 'trainee' then 'trainee' else 'ibo' end)) l
    where (m.handle = 'ibo' and number <= 2) or (m.email like 'member%' and number <= m.id % 5)`),
);
