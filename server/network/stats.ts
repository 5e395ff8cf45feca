import { leads } from '../../common/leaders';
import { legLetter } from '../../common/network/legWords';
import { hasBegun } from '../account/firstSteps';
import { get } from '../core/http';
import { sql } from '../core/sql';
import { inNetwork, inNoLeg, legFigures, networkTotals, teamScores } from './figures';
import { legName } from './legs';
import { rankLabel } from './ranks';

get('/v1/network/stats.php', async ({ db, me, language }) => {
  const figures = await legFigures(db, me);
  const totals = await networkTotals(db, me, figures);
  const own = await db.row(sql`
    select referral_code, m.role = 'ibo' and not ${hasBegun} as beginning,
      coalesce((select prospects from member_figures where member_id = m.id), 0) as prospects, exists (
        select from members where sponsor_id = m.id and role in ('ibo', 'leader') and status = 'active' and leg = 5) as to_place,
      (select json_object_agg(leg, team_name) from leg_settings where member_id = m.id) as names
    from members m where id = ${me.id}`);
  const legs = [1, 2, 3, 4].map((leg) => {
    const of = figures.find((each) => each.leg === leg);
    return {
      leg_number: leg,
      id: leg,
      leg_name: legName(leg, own?.names?.[leg], language),
      description: of?.names ?? '',
      members: of?.members ?? 0,
      ibo: of?.ibo ?? 0,
      prospects: of?.prospects ?? 0,
      trainees: of?.trainees ?? 0,
      leaders: of?.leaders ?? 0,
      sales: of?.sales ?? 0,
      reports: of?.reports ?? 0,
      performance: of?.performance ?? null,
      progress: of?.score ?? null,
      rank: of?.best_rank ? rankLabel(of.best_rank, language) : '—',
      ref_code: `${own?.referral_code}-${legLetter(leg)}`,
    };
  });
  return {
    success: true,
    role: me.role,
    data: {
      total_ibo: totals.ibo,
      total_leader: totals.leaders,
      total_trainee: totals.trainees,
      total_trainee_inactive: totals.trainees_inactive,
      total_prospect: totals.prospects,
      own_prospects: own?.prospects,
      total_sales: totals.sales,
      scores: teamScores(figures),
      legs,
      in_no_leg: inNoLeg(figures),
      // The member's own recruits among them get a leg on the page "My Rank".
      to_place: own?.to_place,
      // Whether the home has something to say of first steps: the member's own, or those of a leader's team.
      first_steps: own?.beginning || (leads(me) && totals.members > 0),
    },
    // The newest ones: the members' dashboard has them all.
    members: await db.rows(sql`
      select m.id as user_id, m.full_name, m.email, m.phone, m.profile_photo, m.role from members m
      where ${inNetwork(me)} and m.status = 'active' order by m.created_at desc, m.id desc limit 10`),
  };
});
