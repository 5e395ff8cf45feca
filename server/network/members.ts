import { legLetter } from '../../common/network/legWords';
import type { Row } from '../core/database';
import { flagIn, idIn, textIn, wholeIn } from '../core/fields';
import { type Call, get } from '../core/http';
import { isBelow, memberInSight } from '../core/members';
import { sql } from '../core/sql';
import {
  averageOf,
  callReason,
  inNetwork,
  isRated,
  legFigures,
  networkTotals,
  placeUnder,
  salesInBirr,
  silentDays,
} from './figures';
import { rankName } from './ranks';

/** The active people below a member: how many, and their own figures added up. */
interface Below {
  direct: number;
  members: number;
  ibo: number;
  trainees: number;
  reports: number;
  prospects: number;
  sales: number;
  /** How many of them count in averages, and the sum of their performance. */
  rated: number;
  performance: number;
}

const nobody: Below = {
  direct: 0,
  members: 0,
  ibo: 0,
  trainees: 0,
  reports: 0,
  prospects: 0,
  sales: 0,
  rated: 0,
  performance: 0,
};

/** Everybody's team, for people who stand in the order of the tree from the top down. */
function teamsOf(people: Row[]): Map<number, Below> {
  const teams = new Map<number, Below>();
  for (const { id } of people) teams.set(id, { ...nobody });
  // From the bottom up, so that each team is complete when it is added to the one above.
  for (const person of people.toReversed()) {
    const above = teams.get(person.sponsor_id);
    if (!above) continue;
    const below = teams.get(person.id) as Below;
    const one = person.status === 'active' ? 1 : 0;
    above.direct += one;
    above.members += below.members + one;
    above.ibo += below.ibo + (person.role === 'ibo' ? one : 0);
    above.trainees += below.trainees + (person.role === 'trainee' ? one : 0);
    above.reports += below.reports + one * person.reports;
    above.prospects += below.prospects + one * person.prospects;
    above.sales += below.sales + one * person.sales;
    above.rated += below.rated + (person.rated ? 1 : 0);
    above.performance += below.performance + (person.rated ? person.performance : 0);
  }
  return teams;
}

/** So many a phone on a slow network can take at once. */
const longestPart = 5000;

/** What the app's list shows of everybody, of who builds a team, and of trainees. */
const listed = {
  all: [
    'user_id',
    'full_name',
    'phone',
    'profile_photo',
    'role',
    'status',
    'level_name',
    'leg_number',
    'last_report',
    'call_for',
  ],
  builder: ['ibo', 'trainees', 'team_prospects', 'team_sales'],
  trainee: ['personal_reports', 'personal_performance', 'personal_prospects'],
};

/** Lists are long and phones slow, so what is empty stays out. */
function shortRow(row: Row): Row {
  const keys = [...listed.all, ...listed[row.role === 'trainee' ? 'trainee' : 'builder']];
  return Object.fromEntries(keys.filter((key) => row[key]).map((key) => [key, row[key]]));
}

/** Who should be called first, the latest to fall silent first, and last who is not active; the rest from the top down. */
export const inListOrder = (people: Row[]): Row[] => {
  const place = ({ call_for, status, silent }: Row) => (call_for ? silent : status === 'active' ? 1e6 : 1e7);
  return people.toSorted((one, other) => place(one) - place(other));
};

/**
 * Everybody in the caller's network, from the top down, and what is told of each: their own figures and their team's.
 * With `one` only who stands around that member, whose row is whole.
 */
export async function peopleAround({ db, me, language }: Pick<Call, 'db' | 'me' | 'language'>, one = 0) {
  // Who stands above one member tells how deep, who stands below adds up to the team.
  const around = sql`(${isBelow(one)} or m.id = any (array(select unnest(upline || id) from members where id = ${one})))`;
  const people = await db.rows(sql`
    select m.id, m.full_name, m.phone, m.email, m.country, m.role, m.status, m.profile_photo, m.sponsor_id, m.rank_level,
      m.created_at, cardinality(m.upline) as level, ${placeUnder(me)} as leg,
      coalesce(f.reports, 0) as reports, coalesce(f.performance, 0) as performance, ${salesInBirr} as sales,
      coalesce(f.prospects, 0) as prospects, f.last_report, ${silentDays} as silent, ${callReason} as call_for,
      ${isRated} as rated
    from members m
    left join member_figures f on f.member_id = m.id
    where ${inNetwork(me)} and ${one ? around : sql`true`} order by level, m.created_at, m.id`);
  const teams = teamsOf(people);
  const names = new Map([
    [me.id, me.full_name],
    ...people.map((each) => [each.id, each.full_name] as [number, string]),
  ]);
  const top = people[0]?.level - 1;

  const rowOf = (each: Row) => {
    const below = teams.get(each.id) as Below;
    return {
      user_id: each.id,
      full_name: each.full_name,
      phone: each.phone,
      email: each.email,
      country: each.country,
      profile_photo: each.profile_photo,
      role: each.role,
      status: each.status,
      level_name: rankName(each.rank_level, language),
      joined_at: each.created_at,
      leg_number: each.leg,
      leg_char: legLetter(each.leg),
      depth: each.level - top,
      sponsor_id: each.sponsor_id,
      sponsor_user_id: each.sponsor_id,
      sponsor_name: names.get(each.sponsor_id) ?? '',
      last_report: each.last_report,
      call_for: each.call_for,
      performance: each.performance,
      prospects: each.prospects,
      sales: each.sales,
      personal_performance: each.performance,
      personal_prospects: each.prospects,
      personal_sales: each.sales,
      personal_reports: each.reports,
      sub_members: below.direct,
      ibo: below.ibo,
      trainees: below.trainees,
      team_reports: each.reports + below.reports,
      team_prospects: each.prospects + below.prospects,
      team_sales: each.sales + below.sales,
      team_performance: averageOf(
        below.performance + (each.rated ? each.performance : 0),
        below.rated + (each.rated ? 1 : 0),
      ),
    };
  };
  return { people, rowOf };
}

/**
 * Everybody in the caller's network, at any depth, from the top down; or one of them (`user_id`). With `list=1` as the
 * app's long list has them: short, in its order, in parts of `limit` from `offset` on, with the whole network's figures.
 */
get('/v1/network/members.php', async (call) => {
  const { db, me, query } = call;
  const one = 'user_id' in query ? (await memberInSight(db, me, idIn(query, 'user_id'))).id : 0;
  const { people, rowOf } = await peopleAround(call, one);

  const role = textIn(query, 'role', 40) || 'all';
  const status = textIn(query, 'status', 40) || 'all';
  const leg = wholeIn(query, 'leg_id');
  const shown = people.filter(
    (each) =>
      (!one || one === each.id) &&
      (role === 'all' || role === each.role) &&
      (status === 'all' || status === each.status) &&
      (!leg || leg === each.leg),
  );
  if (!flagIn(query, 'list')) return { success: true, data: shown.map(rowOf) };

  const offset = wholeIn(query, 'offset') ?? 0;
  const part = inListOrder(shown).slice(offset, offset + Math.min(wholeIn(query, 'limit') || longestPart, longestPart));
  const legs = await legFigures(db, me);
  const { members, ibo, trainees, leaders, sales } = await networkTotals(db, me, legs);
  return {
    success: true,
    data: part.map((each) => shortRow(rowOf(each))),
    total: shown.length,
    summary: {
      members,
      ibo,
      trainees,
      leaders,
      // They stand apart in the list, as no other figure counts them.
      inactive: people.filter((each) => each.status !== 'active').length,
      sales,
      to_call: people.filter((each) => each.call_for).length,
      legs: Object.fromEntries(legs.map((each) => [each.leg, each.members])),
    },
  };
});
