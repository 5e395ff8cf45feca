/*
 * Gives leaders the figures of the people they look after, and a list of those people. Both calls
 * begin with `peopleOf`, which refuses everybody else and returns a condition that is put into
 * each query about members. That condition speaks of `m`, so every query that uses it has to name
 * the members table so. The overview gathers its parts side by side and works out the percentages
 * afterwards; the second call adds a role and a search to the same condition.
 */
import { leads, seesEverybody } from '../../common/leaders';
import { startOf, today } from '../core/days';
import { flagIn, oneOfIn, pageIn, textIn } from '../core/fields';
import { type Call, get, Refusal } from '../core/http';
import { isFound } from '../core/search';
import { type Sql, sql } from '../core/sql';
import { inNetwork, isRated, legFigures, networkTotals } from '../network/figures';
import { waitingRequests } from '../network/rankRequests';
import { waitsForAccess } from './contentAccess';

const onlyLeaders = {
  am: 'ይህ ገጽ ለሊደሮች ብቻ ነው።',
  en: 'This page is for leaders only.',
  om: 'Fuulli kun hoggantoota qofaaf.',
  ti: 'እዚ ገጽ ንመራሕቲ ጥራይ እዩ።',
};

/**
 * Rounded to one decimal: 2 of 3 gives 667 / 10 = 66.7. With nobody to count it is 0 and no
 * division by zero.
 */
const percent = (part: number, whole: number) => (whole ? Math.round((1000 * part) / whole) / 10 : 0);

/** SQL for everybody `m` whom the caller looks after. */
function peopleOf({ me }: Call): Sql {
  // Thrown while the condition is being built, and so before any query runs.
  if (!leads(me)) throw new Refusal(403, onlyLeaders);
  return sql`${inNetwork(me)} and m.status = 'active'`;
}

/** Who has been silent longest stands first. */
const membersIn = ({ db }: Call, people: Sql, page = sql``) =>
  db.rows(sql`
    select m.id as user_id, m.role, m.full_name, m.phone, m.email, coalesce(m.profile_photo, '') as photo,
      coalesce(f.last_report::text, '') as last_report, coalesce(f.prospects, 0) as prospects
    from members m left join member_figures f on f.member_id = m.id
    where ${people} order by f.last_report nulls first, m.full_name, m.id ${page}`);

/** With `brief=1` without the members, who are many and have a call of their own. */
get('/v1/admin/overview.php', async (call) => {
  const { db, me, query } = call;
  // Must stay ahead of the queries below, since it also checks who calls.
  const people = peopleOf(call);
  // The results come back in the order of the list, which the names on the left must match. The
  // trend starts from a series of seven days, so a day without reports appears with 0. In the
  // count of open requests the inner `m` hides the outer one: it covers all leaders, and is 0 for
  // everybody but the super admin.
  const [totals, trend, counts, members, ranks] = await Promise.all([
    legFigures(db, me).then((legs) => networkTotals(db, me, legs)),
    db.rows(sql`
      select to_char(day, 'YYYY-MM-DD') as date, count(*) filter (where role = 'ibo')::int as ibo,
        count(*) filter (where role = 'trainee')::int as trainee
      from generate_series(${today} - 6, ${today}, '1 day') day
      left join (select r.day as reported, m.role from daily_reports r join members m on m.id = r.member_id
        where r.day between ${today} - 6 and ${today} and ${people}) r on reported = day::date
      group by day order by day`),
    db.row(sql`
      select count(*) filter (where m.created_at >= ${startOf(sql`${today} - 6`)})::int as new_members_7d,
        count(*) filter (where ${isRated})::int as rated,
        count(*) filter (where ${isRated} and m.last_seen_at > now() - interval '7 days')::int as active_7d_count,
        count(*) filter (where ${isRated} and m.role = 'ibo')::int as ibos,
        count(*) filter (where ${isRated} and m.role = 'ibo' and f.last_report = ${today})::int as ibo_reports,
        count(*) filter (where ${isRated} and m.role = 'trainee')::int as trainees,
        count(*) filter (where ${isRated} and m.role = 'trainee' and f.last_report = ${today})::int as trainee_reports,
        (select count(*)::int from content_access a join members m on m.id = a.leader_id
          where ${waitsForAccess} and ${me.role === 'super_admin'}) as access
      from members m left join member_figures f on f.member_id = m.id where ${people}`),
    flagIn(query, 'brief') ? undefined : membersIn(call, people),
    waitingRequests(db, me),
  ]);
  const { ibos, ibo_reports, trainees, trainee_reports } = counts ?? {};
  // `counts` has everybody active, `today` only those who are rated, so its `ibos` may be fewer
  // than the one above. Without `members` the field is undefined and drops out of the JSON.
  return {
    success: true,
    scope: seesEverybody(me) ? 'global' : 'team',
    counts: {
      ibos: totals.ibo,
      trainees: totals.trainees,
      leaders: totals.leaders,
      prospects: totals.prospects,
      new_members_7d: counts?.new_members_7d,
    },
    today: {
      ibo_compliance: percent(ibo_reports, ibos),
      trainee_compliance: percent(trainee_reports, trainees),
      active_7d: percent(counts?.active_7d_count, counts?.rated),
      // Of those who count in averages.
      ibos,
      ibo_reports,
      trainees,
      trainee_reports,
      rated: counts?.rated,
      active_7d_count: counts?.active_7d_count,
      members: totals.members,
    },
    pending: { access: counts?.access, ranks },
    trend,
    members,
  };
});

/** A page of the members: all, or those of a role, or of whom something was typed. */
get('/v1/admin/overview.php?action=members', async (call) => {
  const { db, query } = call;
  // Without a role this is null, and the condition below becomes `true`.
  const role = oneOfIn(query, 'role', ['ibo', 'trainee', 'leader'], null);
  const search = textIn(query, 'search', 100);
  const people = sql`${peopleOf(call)} and ${role ? sql`m.role = ${role}` : sql`true`}
    and ${isFound(search, sql`m.full_name || ' ' || m.email`, sql`m.phone`)}`;
  // Counted without the page, so that the app knows how many there are beyond the rows it got.
  const all = await db.row(sql`select count(*)::int as total from members m where ${people}`);
  // The order ends with the id, so members with the same name and last report keep their places
  // from page to page.
  return { success: true, data: await membersIn(call, people, pageIn(query, 50, 5000)), total: all?.total };
});
