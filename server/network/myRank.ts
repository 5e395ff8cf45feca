/*
 * Tells members where they stand on the app's ladder and the company's, and lets them put their
 * own recruits into legs. The first route gathers everything in one answer; the second checks the
 * request and hands it to `placeRecruit`, which locks the tree, moves the branch and updates
 * ranks. Both use `isUnplaced`, so a recruit shown as locked to a leader is also refused when that
 * leader tries to move them.
 */
import { leads } from '../../common/leaders';
import { companyRanks } from '../../common/network/companyRanks';
import { legLetter, legOfLetter } from '../../common/network/legWords';
import * as shared from '../../common/sharedWords';
import type { Language } from '../../common/words';
import type { Row } from '../core/database';
import { idIn, oneOfIn } from '../core/fields';
import { get, post, Refusal } from '../core/http';
import { sql } from '../core/sql';
import { placeRecruit } from './placing';
import { waitingRequests } from './rankRequests';
import { companyRank, ladder, rankName } from './ranks';

const legsFromLinks = shared.legsFromLinks;
const isUnplaced = ({ leg }: Row) => !leg || leg === 5;

/**
 * Levels count from 1 and the ladder from 0. Level 0 and a level past the top give undefined,
 * which is how the answer knows that there is no next step.
 */
const levelOf = (level: number, language: Language) =>
  ladder[level - 1] && { level, emoji: ladder[level - 1]?.emoji, name: rankName(level, language) };

/** Where the caller stands on the app's own ladder and on the company's, and what leads further up. */
get('/v1/rank/me.php', async ({ db, me, language }) => {
  // Names and queries pair up by position, so a query added here needs its name in the same place.
  // `generate_series` keeps all four legs in the result, the empty ones with zeros.
  const [own, legs, recruits, request, review_count] = await Promise.all([
    db.row(sql`select rank_level as level, company_rank, company_rank_proof from members where id = ${me.id}`),
    db.rows(sql`
      select l.number, coalesce(ibo, 0) as ibo, coalesce(best, 0) as best
      from generate_series(1, 4) l (number) left join rank_legs(${me.id}) on leg = l.number order by l.number`),
    // The newest first: those are still to be placed.
    db.rows(sql`
      select r.id, r.full_name, r.profile_photo, r.leg, r.rank_level,
        (select count(*)::int from members where upline @> array[r.id] and status = 'active') as team_size
      from members r where sponsor_id = ${me.id} and role in ('ibo', 'leader') and status = 'active'
      order by created_at desc, id desc`),
    db.row(sql`select status, new_rank, note from rank_requests where member_id = ${me.id} order by id desc limit 1`),
    waitingRequests(db, me),
  ]);
  // Whom no link has put into a leg, a leader places as everybody does: those stand first.
  const isLocked = (recruit: Row) => leads(me) && !isUnplaced(recruit);
  const level: number = own?.level;
  const next = levelOf(level + 1, language);
  // Only the newest request is looked at, so a refusal disappears as soon as the member asks
  // again.
  const change = (status: string) =>
    request?.status === status ? { rank: companyRank(request.new_rank), note: request.note } : null;
  // At level 2 with legs whose best are 3, 2, 1 and 0, `legs_done` is 2 and the first two steps of
  // the ladder are achieved. For a leader without recruits `recruits_locked` is true, as `every`
  // holds for an empty list.
  return {
    success: true,
    rank: levelOf(level, language),
    legs: legs.map(({ number, ibo, best }) => ({
      leg: legLetter(number),
      count: ibo,
      best,
      best_rank: levelOf(best, language) ?? null,
    })),
    next: next
      ? {
          ...next,
          need_level: level,
          need_rank: levelOf(level, language),
          legs_done: legs.filter(({ best }) => best >= level).length,
        }
      : null,
    ladder: ladder.map((_, place) => ({ ...levelOf(place + 1, language), achieved: place < level })),
    company: companyRank(own?.company_rank),
    company_proof: own?.company_rank_proof ? { image: own.company_rank_proof } : null,
    company_options: companyRanks,
    company_pending: change('pending'),
    company_rejected: change('rejected'),
    review_count,
    recruits: [...recruits.filter((each) => !isLocked(each)), ...recruits.filter(isLocked)].map((recruit) => ({
      id: recruit.id,
      name: recruit.full_name,
      photo: recruit.profile_photo ?? '',
      leg: legLetter(recruit.leg),
      rank: levelOf(recruit.rank_level, language),
      team_size: recruit.team_size,
      locked: isLocked(recruit),
    })),
    recruits_locked: leads(me) && recruits.every(isLocked),
  };
});

post('/v1/rank/me.php?action=assign_leg', async (call) => {
  const { me, body } = call;
  const leg = oneOfIn(body, 'leg', ['A', 'B', 'C', 'D']);
  const recruit = await call.db.row(sql`select leg from members where id = ${idIn(body, 'user_id')}`);
  // An unknown id passes here and is refused by `placeRecruit`, which accepts only the caller's
  // own recruits.
  if (leads(me) && recruit && !isUnplaced(recruit)) throw new Refusal(403, legsFromLinks);
  // The whole call goes along because the body is also compared with the leg where the recruit
  // stands now, once the tree is locked.
  await placeRecruit(call, idIn(body, 'user_id'), legOfLetter(leg));
  return { success: true };
});
