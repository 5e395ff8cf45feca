import type { Language } from '../../common/words';
import type { Connection, Row } from '../core/database';
import { dayOf, firstDayOf, startOf, today } from '../core/days';
import { idIn, oneOfIn } from '../core/fields';
import { get, post, Refusal } from '../core/http';
import { type Sql, sql } from '../core/sql';
import { newIbos } from '../network/figures';
import { notifyOfStranger } from '../notifications/notify';

/**
 * The points of the recognition wall, for each thing that a member did in the period. What members only have to write
 * down counts up to `most` of a kind a day, events up to `mostEvents` and sales up to `mostSales` dollars, and not at all
 * when it was reported or changed later than the day after. Prospects count once they stand in the member's list; those
 * that were only reported (`unverified`) take 2 points each away (`penalty`). New IBOs count once they have begun.
 */
const points = {
  /** For a report of 100 %; less for a weaker day. */
  reports: 10,
  new_prospects: 5,
  invitations: 2,
  followups: 3,
  presentations: 10,
  events: 5,
  /** For every 10 dollars. */
  sales: 1,
  new_ibos: 50,
  todos: 1,
  habits: 2,
  unverified: -2,
};

const most = 20;
const mostEvents = 3;
const mostSales = 2000;

/** Each goes to the one on the wall who did the most of its kind. */
const titles = {
  new_ibos: { am: 'ቡድን ገንቢ', en: 'Team builder', om: 'Ijaaraa garee', ti: 'ሃናጺ ጉጅለ' },
  sales: { am: 'የሽያጭ ኮከብ', en: 'Sales star', om: 'Urjii gurgurtaa', ti: 'ኮኾብ መሸጣ' },
  presentations: { am: 'ምርጥ አቅራቢ', en: 'Best presenter', om: 'Dhiyeessaa cimaa', ti: 'ብሉጽ ኣቕራቢ' },
  new_prospects: { am: 'አዲስ ሰው አግኚ', en: 'Door opener', om: 'Balbala banaa', ti: 'ከፋቲ ማዕጾ' },
  followups: { am: 'ታማኝ ክትትል', en: 'Faithful follow-up', om: 'Hordofaa amanamaa', ti: 'እሙን ክትትል' },
};
const medals = ['gold', 'silver', 'bronze'];
const shown = 20;

/** The best of the organisation from one day to another, both included. */
export async function ranking(db: Connection, language: Language, from: Sql, to: Sql) {
  const span = (moment: Sql) => sql`${moment} >= ${startOf(from)} and ${moment} < ${startOf(sql`${to} + 1`)}`;
  const rows = await db.rows(sql`
    with reported as (
      select member_id, count(*) as reports, sum(performance) / 100.0 as full_days, sum(sales_actual_usd) as sales,
        sum(least(sales_actual_usd, ${mostSales}::int)) as counted_sales,
        sum(least(prospects, ${most}::int)) as prospects, sum(least(invitations, ${most}::int)) as invitations,
        sum(least(presentations, ${most}::int)) as presentations, sum(least(followups, ${most}::int)) as followups,
        sum(least(events, ${mostEvents}::int)) as events
      from daily_reports where day between ${from} and ${to} and figures_at < ${startOf(sql`day + 2`)} group by member_id),
    added as (
      select owner_id, sum(count) as listed, sum(least(count, ${most}::int)) as new_prospects
      from (select owner_id, count(*) from prospects where ${span(sql`created_at`)}
        group by owner_id, ${dayOf(sql`created_at`)}) days group by owner_id),
    joined as (${newIbos(from, to)}),
    finished as (
      select member_id, sum(least(count, ${most}::int)) as todos
      from (select member_id, count(*) from tasks where ${span(sql`completed_at`)}
        group by member_id, ${dayOf(sql`completed_at`)}) days group by member_id),
    kept as (
      select h.member_id, count(distinct d.day) as habits
      from habit_days d join habit_challenges h on h.id = d.challenge_id
      where d.done and d.day between ${from} and ${to} group by h.member_id),
    figures as (
      select m.id as user_id, m.full_name, m.handle, m.role, m.profile_photo, coalesce(reports, 0) as reports,
        coalesce(full_days, 0) as full_days, coalesce(sales, 0) as sales, coalesce(counted_sales, 0) as counted_sales,
        coalesce(prospects, 0) as prospects,
        coalesce(invitations, 0) as invitations, coalesce(presentations, 0) as presentations,
        coalesce(followups, 0) as followups, coalesce(events, 0) as events, coalesce(new_prospects, 0) as new_prospects,
        coalesce(new_ibos, 0) as new_ibos, coalesce(todos, 0) as todos, coalesce(habits, 0) as habits,
        greatest(coalesce(prospects, 0) - coalesce(listed, 0), 0) as unverified
      from members m left join reported r on r.member_id = m.id left join added on owner_id = m.id
        left join joined on joined.sponsor_id = m.id left join finished f on f.member_id = m.id
        left join kept k on k.member_id = m.id
      where m.status = 'active')
    select *, coalesce((select profile_public from public_profiles where member_id = user_id), true) as has_page,
      round(full_days * ${points.reports} + new_prospects * ${points.new_prospects}
      + invitations * ${points.invitations} + followups * ${points.followups} + presentations * ${points.presentations}
      + events * ${points.events} + counted_sales / 10 * ${points.sales} + new_ibos * ${points.new_ibos}
      + todos * ${points.todos} + habits * ${points.habits} + unverified * ${points.unverified})::int as score
    from figures order by score desc, reports desc, user_id limit ${shown}`);
  const wall = rows.filter((row) => row.score > 0).map(entry);
  for (const [kind, title] of Object.entries(titles)) {
    const [best] = wall.toSorted((one, other) => other.breakdown[kind] - one.breakdown[kind]);
    if (best?.breakdown[kind]) best.label ??= title[language];
  }
  return wall;
}

function entry(
  { user_id, full_name, handle, has_page, role, profile_photo, score, full_days, counted_sales, ...counts }: Row,
  place: number,
) {
  return {
    user_id,
    full_name,
    handle: has_page ? handle : null,
    role,
    profile_photo,
    photo_url: null,
    score,
    breakdown: { ...counts, sales: Math.round(counts.sales), penalty: -counts.unverified * points.unverified } as Row,
    rank: place + 1,
    label: null as string | null,
    medal: medals[place] ?? null,
  };
}

/** `week`, `month` and `year` are those of the calendar: they begin on Monday, on the 1st and on January 1. */
get('/v1/recognition/list.php', async ({ db, query, language }) => {
  const period = oneOfIn(query, 'period', ['day', 'week', 'month', 'year'], 'day');
  if (period !== 'day') {
    return { success: true, shown_day: 'today', data: await ranking(db, language, firstDayOf(period), today) };
  }
  const data = await ranking(db, language, today, today);
  if (data.length) return { success: true, shown_day: 'today', data };
  const yesterday = sql`${today} - 1`;
  const before = await ranking(db, language, yesterday, yesterday);
  // Where both are empty, it is today that is still open.
  return { success: true, shown_day: before.length ? 'yesterday' : 'today', data: before };
});

const nobody = {
  am: 'ይህ አባል አልተገኘም።',
  en: 'This member was not found.',
  om: 'Miseensi kun hin argamne.',
  ti: 'እዚ ኣባል ኣይተረኽበን።',
};

const applauds = {
  am: '👏 {name} አጨብጭበውልዎታል',
  en: '👏 {name} applauds you',
  om: '👏 {name} siif harka rukutaniiru',
  ti: '👏 {name} ኣጣቒዖምልኩም',
};

/** One applaud a day from each member to each member, who hears of it; of many the phone does not ring on and on. */
post('/v1/recognition/applaud.php', async (call) => {
  const { db, me, body } = call;
  const recipient = await db.row(sql`select id from members where id = ${idIn(body, 'recipient_id')}`);
  if (!recipient) throw new Refusal(404, nobody);
  const added = await db.row(sql`
    insert into applauds (sender_id, recipient_id, day) values (${me.id}, ${recipient.id}, ${today})
    on conflict do nothing returning day`);
  if (added && recipient.id !== me.id)
    await notifyOfStranger(call, recipient.id, {
      type: 'recognition',
      title: applauds,
      values: { name: me.full_name },
      link_type: 'recognition',
    });
  const total = await db.row(sql`select count(*)::int as count from applauds where recipient_id = ${recipient.id}`);
  return { success: true, is_new: added !== undefined, total_applauds: total?.count };
});
