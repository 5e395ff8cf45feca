import type { Row } from '../core/database';
import { today } from '../core/days';
import { flagIn, idIn, oneOfIn, pageIn, type Sent, unreadable, wholeIn, wrongField } from '../core/fields';
import { type Call, get } from '../core/http';
import { isBelow, memberInSight } from '../core/members';
import { type Sql, sql } from '../core/sql';
import { callReason, inNetwork, inNoLeg, legFigures, silentDays, standsIn } from '../network/figures';
import { legLooks } from '../network/legs';
import { busiestOf, callsDue, listedMember, peopleIn, statsOf, toLookAfter } from './people';
import { adviceAtHand, adviceOn } from './teamAdvice';
import { choicesAmong, prospectsOf } from './teamProspects';

/**
 * The reports on all legs, on one, and on a member with the people below. The app's screens for them stand in its
 * `team_reports/legs`, `team_analysis` and `member`.
 */

/** Everybody active in the caller's network, as the home counts them. */
export const inTeam = ({ me }: Call<any>): Sql => sql`${inNetwork(me)} and m.status = 'active'`;

function legIn(query: Sent): number {
  const leg = wholeIn(query, 'leg', 1, 5);
  if (!leg) throw wrongField('leg', unreadable);
  return leg;
}
const inLeg = (call: Call, leg: number): Sql => sql`${inTeam(call)} and ${standsIn(call.me, leg)}`;

/** The four legs side by side, each with the score that the home goes by. */
async function overviewOf(call: Call) {
  const { db, me } = call;
  const [everybody, figures, look] = await Promise.all([
    peopleIn(db, me, inTeam(call)),
    legFigures(db, me),
    legLooks(call),
  ]);
  const people = everybody.filter((person) => person.leg >= 1 && person.leg <= 4);
  const legs = [1, 2, 3, 4].map((leg) => {
    const known = figures.find((each) => each.leg === leg);
    const team = people.filter((person) => person.leg === leg);
    return {
      ...look(leg),
      score: known?.score ?? null,
      stats: statsOf(team),
      new_ibo: known?.new_ibo ?? 0,
      sales: known?.sales ?? 0,
      performance: known?.performance ?? null,
      look_after: toLookAfter(team).map(listedMember),
    };
  });
  // A leg without a score is neither the strongest nor the weakest, and equal ones have no weakest.
  const ranked = legs
    .flatMap(({ leg, score }) => (score === null ? [] : { leg, score }))
    .toSorted((one, other) => other.score - one.score);
  const [first, last] = [ranked[0], ranked.at(-1)];
  const strongest = first?.leg ?? 0;
  const weakest = first && last && last.score < first.score ? last.leg : strongest;
  return { everybody, people, figures, legs, strongest, weakest };
}

get('/v1/network/leg_report.php?action=overview', async (call) => {
  const network = await overviewOf(call);
  const { everybody, people, figures, ...legs } = network;
  return {
    success: true,
    ...legs,
    totals: statsOf(people),
    elsewhere: inNoLeg(figures),
    // Who stands in no leg yet is called too, as in the members' dashboard.
    ...callsDue(everybody),
    ...adviceAtHand(call, people, network),
  };
});

/** With `brief=1` without the lists of members and prospects, which are long and have calls of their own. */
get('/v1/network/leg_report.php?action=leg', async (call) => {
  const leg = legIn(call.query);
  const people = await peopleIn(call.db, call.me, inLeg(call, leg));
  return {
    success: true,
    leg: (await legLooks(call))(leg),
    stats: statsOf(people),
    ...callsDue(people),
    ...adviceAtHand(call, people),
    busiest: busiestOf(people).map(listedMember),
    ...(!flagIn(call.query, 'brief') && {
      members: people.map(listedMember),
      prospects: (await prospectsOf(call.db, inLeg(call, leg))).prospects,
    }),
  };
});

/** A member in the caller's sight, and the people below. */
async function memberAndTeam(call: Call): Promise<[member: Row, ...team: Row[]]> {
  const { db, me, query } = call;
  const { id } = await memberInSight(db, me, idIn(query, 'user_id'));
  const [member] = await peopleIn(db, me, sql`m.id = ${id}`);
  return [member as Row, ...(await peopleIn(db, me, belowMember(call, id)))];
}
const belowMember = (call: Call, id: number): Sql => sql`${inTeam(call)} and ${isBelow(id)}`;

/** `brief=1` says the same as for a leg. */
get('/v1/network/leg_report.php?action=member', async (call) => {
  const { db } = call;
  const [member, ...team] = await memberAndTeam(call);
  const figures = {
    success: true,
    member: listedMember(member),
    team_stats: statsOf([member, ...team]),
    ...callsDue(team),
    ...adviceAtHand(call, [member, ...team]),
  };
  if (flagIn(call.query, 'brief')) return figures;
  return {
    ...figures,
    team: team.map(listedMember),
    prospects: (await prospectsOf(db, sql`m.id = ${member.id}`)).prospects,
    team_prospects: (await prospectsOf(db, belowMember(call, member.id))).prospects,
    reports: await db.rows(sql`
      select day as report_date, performance,
        case form when 'ibo' then actual_total else
          training::int + workbook::int + mental_bank::int + prayer::int + reading::int + sport::int end as actual_total,
        case form when 'ibo' then plan_total else 6 end as plan_total
      from daily_reports
      where member_id = ${member.id} and day > ${today} - 30 and day <= ${today} order by day desc`),
  };
});

/**
 * A page of the members of a leg, or of those below a member (`user_id`): each below the sponsor, where `place` says how
 * many stand between them and the top. With `call=1` those to call today, the latest to fall silent first.
 */
get('/v1/network/leg_report.php?action=members', async (call) => {
  const { db, me, query } = call;
  const member = query.user_id ? (await memberInSight(db, me, idIn(query, 'user_id'))).id : 0;
  const which = member ? belowMember(call, member) : inLeg(call, legIn(query));
  const isToCall = flagIn(query, 'call');
  const order = isToCall ? sql`${silentDays}, cardinality(m.upline), m.created_at, m.id` : sql`m.upline || m.id`;
  const page = await db.rows(sql`
    select m.id, count(*) over ()::int as total,
      cardinality(m.upline) - array_position(m.upline, ${member || me.id}::int) as place
    from members m left join member_figures f on f.member_id = m.id
    where ${which} ${isToCall ? sql`and ${callReason} is not null` : sql``} order by ${order} ${pageIn(query, 50, 5000)}`);
  const people = await peopleIn(db, me, sql`m.id = any(${page.map(({ id }) => id)}::int[])`);
  const listed = new Map(people.map((person) => [person.id, listedMember(person)]));
  return {
    success: true,
    data: page.map(({ id, place }) => ({ ...listed.get(id), place: isToCall ? 0 : place })),
    total: page[0]?.total ?? 0,
  };
});

/**
 * Chooses among the prospects of a leg, a member, or the people below a member (`team=1`). `choices=1` adds what to choose
 * by.
 */
get('/v1/network/leg_report.php?action=prospects', async (call) => {
  const { db, me, query } = call;
  const member = query.user_id ? (await memberInSight(db, me, idIn(query, 'user_id'))).id : 0;
  const whose = !member
    ? inLeg(call, legIn(query))
    : flagIn(query, 'team')
      ? belowMember(call, member)
      : sql`m.id = ${member}`;
  return {
    success: true,
    ...(await prospectsOf(db, whose, query)),
    ...(flagIn(query, 'choices') && (await choicesAmong(db, whose))),
  };
});

get('/v1/network/leg_report.php?action=ai', async (call) => {
  const { db, me, query } = call;
  const scope = oneOfIn(query, 'scope', ['all', 'leg', 'member']);
  const anew = flagIn(query, 'refresh');
  if (scope === 'all') {
    const { people, ...network } = await overviewOf(call);
    return { success: true, ...(await adviceOn(call, scope, anew, people, network)) };
  }
  const id = scope === 'leg' ? legIn(query) : idIn(query, 'user_id');
  const people = scope === 'leg' ? await peopleIn(db, me, inLeg(call, id)) : await memberAndTeam(call);
  return { success: true, ...(await adviceOn(call, `${scope} ${id}`, anew, people)) };
});
