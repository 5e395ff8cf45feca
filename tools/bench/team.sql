-- A leader with 5,000 members below, who have 20 prospects each. All sign in as the demo's members do.
insert into members (full_name, email, password, referral_code, role)
select 'Top', 'top@example.org', password, 'TOP', 'leader' from members where email = 'leader@example.org';
insert into members (id, full_name, email, password, referral_code, role, sponsor_id, leg, upline, legs)
overriding system value
with recursive tree as (
  select n, array[id] as upline, array[n] as legs, id as sponsor, n as leg
  from members, generate_series(1, 4) n where email = 'top@example.org'
  union all
  select child, upline || (100000 + n), legs || below.leg, 100000 + n, below.leg
  from tree, lateral (select 4 * n + leg, leg from generate_series(1, 4) leg) below (child, leg) where child <= 5000)
select 100000 + n, 'Member ' || n, 'team' || n || '@example.org', '', 'TEAM' || n,
  case when n % 3 = 0 then 'trainee' else 'ibo' end, sponsor, leg, upline, legs from tree order by n;
insert into prospects (owner_id, full_name, status, contact_count, created_at, next_at)
select id, 'Prospect ' || n, case when n % 3 = 0 then 'new' else 'progress' end, n % 3, now() - n * interval '1 day',
  now() + (n - 10) * interval '5 hours'
from members, generate_series(1, 20) n where email like 'team%';
insert into daily_reports (member_id, day, form, performance)
select id, current_date - n, 'ibo', 60 from members, generate_series(1, 7) n where email like 'team%';

analyze;
