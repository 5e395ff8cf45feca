import { isLeader } from '../../common/leaders';
import { companyRanks } from '../../common/network/companyRanks';
import { decisionFields, type ListedRankRequest, saidAtSignUp } from '../../common/network/rankRequest';
import type { Connection } from '../core/database';
import { idIn, oneOfIn, recordIn, wrongField } from '../core/fields';
import { uploadOf } from '../core/files';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { asCall, everyMinutes } from '../core/jobs';
import { isLastWord } from '../core/late';
import { isBelow, leaderInCharge } from '../core/members';
import { dropPrivate, keepPrivate, mayRead } from '../core/privateFiles';
import { sql } from '../core/sql';
import { type Notice, noticeIsDone, notify } from '../notifications/notify';
import { companyRank } from './ranks';

const unknownRank = {
  am: 'ይህ ደረጃ አይታወቅም።',
  en: 'This rank is not known.',
  om: 'Sadarkaan kun hin beekamu.',
  ti: 'እዚ ደረጃ ኣይፍለጥን።',
};
const notWaiting = {
  am: 'ይህ ጥያቄ አሁን የእርስዎን ውሳኔ አይጠብቅም።',
  en: 'This request is no longer waiting for your decision.',
  om: 'Gaaffiin kun kana booda murtii kee hin eegu.',
  ti: 'እዚ ሕቶ ሕጂ ውሳነኹም ኣይጽበን እዩ።',
};
const told = {
  asked: {
    am: '🏢 {name} የ{rank} ደረጃ ጠይቀዋል',
    en: '🏢 {name} asks for the rank {rank}',
    om: '🏢 {name} sadarkaa {rank} gaafataniiru',
    ti: '🏢 {name} ደረጃ {rank} ሓቲቶም',
  },
  look: {
    am: 'ማረጋገጫውን አይተው ይወስኑ።',
    en: 'Look at the proof and decide.',
    om: 'Ragaa isaa ilaaliitii murteessi.',
    ti: 'መረጋገጺኡ ርኢኹም ወስኑ።',
  },
  approve: {
    am: '🎉 የኩባንያ ደረጃዎ ፀድቋል፦ {rank}',
    en: '🎉 Your company rank was approved: {rank}',
    om: "🎉 Sadarkaan dhaabbataa kee mirkanaa'eera: {rank}",
    ti: '🎉 ደረጃ ትካልኩም ጸዲቑ፦ {rank}',
  },
  reject: {
    am: '❌ የኩባንያ ደረጃዎ አልፀደቀም፦ {rank}',
    en: '❌ Your company rank was not approved: {rank}',
    om: '❌ Sadarkaan dhaabbataa kee hin mirkanoofne: {rank}',
    ti: '❌ ደረጃ ትካልኩም ኣይጸደቐን፦ {rank}',
  },
  again: {
    am: 'ማረጋገጫውን እንደገና መላክ ይችላሉ።',
    en: 'You can send the proof again.',
    om: 'Ragaa irra deebitee erguu dandeessa.',
    ti: 'መረጋገጺ ደጊምኩም ክትሰዱ ትኽእሉ።',
  },
};

/** SQL that is true for members `m` for whom this one decides. */
const isInCharge = (me: Me) => sql`
  ((${isBelow(me.id)} or ${me.role === 'super_admin'}) and ${leaderInCharge} = ${me.id})`;
/** SQL that is true for a request `r` of a member `m` that waits for this member's decision. */
const waitsFor = (me: Me) => sql`(r.status = 'pending' and ${isInCharge(me)})`;

/** Tells who decides of what waits for them. While a request waits, its `reviewer_id` is who has been told. */
async function tellReviewers(call: Pick<Call, 'db' | 'later'>, whose = sql`true`): Promise<void> {
  const waiting = await call.db.rows(sql`
    update rank_requests r set reviewer_id = ${leaderInCharge} from members m, rank_requests before
    where m.id = r.member_id and before.id = r.id and r.status = 'pending' and ${whose}
      and r.reviewer_id is distinct from ${leaderInCharge}
    returning r.id, r.reviewer_id, before.reviewer_id as former, r.new_rank, r.proof, m.full_name`);
  for (const { id, reviewer_id, former, new_rank, proof, full_name } of waiting) {
    if (former) await noticeIsDone(call.db, former, { type: 'rank_request', link_id: id });
    await notify(call, reviewer_id, {
      type: 'rank_request',
      title: told.asked,
      message: proof ? told.look : saidAtSignUp,
      values: { name: full_name, rank: new_rank },
      link_type: 'rank_request',
      link_id: id,
    });
  }
}

// The leader may have been blocked, or the member moved, since it was asked.
everyMinutes(10, 'tell who decides on ranks now', (database) => asCall(database, tellReviewers));

/** How many requests wait for this member's decision. */
export async function waitingRequests(db: Connection, me: Me): Promise<number> {
  if (!isLeader(me)) return 0;
  const row = await db.row(sql`
    select count(*)::int as count from rank_requests r join members m on m.id = r.member_id where ${waitsFor(me)}`);
  return row?.count;
}

mayRead('rank proof', ({ db, me }, { path }) =>
  db.row(sql`
    select 1 from rank_requests r join members m on m.id = r.member_id
    where r.proof = ${path} and (r.status <> 'pending' and r.reviewer_id = ${me.id} or ${waitsFor(me)})`),
);

async function withdraw(call: Pick<Call, 'db' | 'later'>, member: number): Promise<void> {
  const request = await call.db.row(sql`
    delete from rank_requests where member_id = ${member} and status = 'pending' returning id, proof, reviewer_id`);
  await dropPrivate(call, request?.proof);
  if (request) await noticeIsDone(call.db, request.reviewer_id, { type: 'rank_request', link_id: request.id });
}

/** A new row each time, so that nobody approves by its old id what they have not seen. */
async function ask(call: Pick<Call, 'db' | 'later'>, member: number, rank: string, proof: string): Promise<number> {
  const { db } = call;
  const before = await db.row(sql`select company_rank from members where id = ${member} for no key update`);
  await withdraw(call, member);
  const request = await db.row(sql`
    insert into rank_requests (member_id, old_rank, new_rank, proof)
    values (${member}, ${before?.company_rank}, ${rank}, ${proof}) returning id`);
  return request?.id;
}

/** Newcomers say which rank of the company they have. The first is everybody's; whether another is true, a leader decides. */
export async function setFirstRank(call: Pick<Call, 'db' | 'later'>, newcomer: number, rank: string): Promise<void> {
  const first = companyRanks[0]?.code;
  await call.db.rows(sql`update members set company_rank = ${first} where id = ${newcomer}`);
  if (rank === first) return withdraw(call, newcomer);
  await ask(call, newcomer, rank, '');
  await tellReviewers(call, sql`m.id = ${newcomer}`);
}

/** Asks for a rank of the company. While one request waits, the next takes its place; one that comes late takes none. */
post(
  '/v1/rank/company.php',
  async (call) => {
    const { db, me, body } = call;
    const rank = companyRanks.find(({ id }) => id === idIn(body, 'rank_id'));
    if (!rank) throw wrongField('rank_id', unknownRank);
    if (!(await isLastWord(call, 'company rank'))) return { success: true, pending: false };
    const proof = await keepPrivate(call, 'rank proof', uploadOf(call, 'proof'));
    const id = await ask(call, me.id, rank.code, proof);
    const decider = await db.row(sql`select ${leaderInCharge} as id from members m where id = ${me.id}`);
    // Nobody stands above the super admin.
    const pending = decider?.id !== me.id;
    if (pending) await tellReviewers(call, sql`m.id = ${me.id}`);
    else await decide(db, me, id, 'approve', '');
    return { success: true, pending };
  },
  { files: { proof: { kinds: ['image'], megabytes: 10 } }, limit: { times: 20, minutes: 60 } },
);

/** The request, once it is decided; refuses when it does not wait for this member. */
async function decide(db: Connection, me: Me, id: number, decision: 'approve' | 'reject', note: string) {
  // When the answer was lost, the leader may have put the reason right.
  const isOwnRefusal = sql`(${decision}::text = 'reject' and r.status = 'rejected' and r.reviewer_id = ${me.id})`;
  const isOpen = sql`(r.status = 'pending' or ${isOwnRefusal})`;
  // The member first, as where a new request takes the old one's place: else the two could wait for each other.
  const member = await db.row(sql`
    select m.id from members m join rank_requests r on r.member_id = m.id
    where r.id = ${id} and ${isInCharge(me)} and ${isOpen} for no key update of m`);
  const decided =
    member &&
    (await db.row(sql`
      update rank_requests r set status = ${decision === 'approve' ? 'approved' : 'rejected'}, note = ${note},
        reviewer_id = ${me.id}, reviewed_at = now()
      from rank_requests before where r.id = ${id} and before.id = r.id and ${isOpen}
      returning r.member_id, r.new_rank, r.proof, case before.status when 'rejected' then before.note end as told`));
  if (!decided) throw new Refusal(409, notWaiting);
  await noticeIsDone(db, me.id, { type: 'rank_request', link_id: id });
  if (decision === 'approve')
    await db.rows(sql`
      update members set company_rank = ${decided.new_rank}, company_rank_proof = ${decided.proof}
      where id = ${decided.member_id}`);
  return decided;
}

/** The requests that wait for the caller, the oldest first, or those that the caller has decided (`tab=done`). */
get('/v1/rank/requests.php', async ({ db, me, query }) => {
  const shown =
    oneOfIn(query, 'tab', ['pending', 'done'], 'pending') === 'done'
      ? sql`r.status <> 'pending' and r.reviewer_id = ${me.id} order by r.reviewed_at desc limit 100`
      : sql`${waitsFor(me)} order by r.created_at limit 100`;
  const items = await db.rows(sql`
    select r.*, m.full_name, m.profile_photo, m.role, d.full_name as reviewer
    from rank_requests r join members m on m.id = r.member_id left join members d on d.id = r.reviewer_id
    where ${shown}`);
  return {
    success: true,
    items: items.map(
      (item): ListedRankRequest => ({
        id: item.id,
        user: { name: item.full_name, photo: item.profile_photo ?? '', role: item.role },
        old: companyRank(item.old_rank),
        new: companyRank(item.new_rank),
        image: item.proof,
        at: item.created_at,
        status: item.status,
        note: item.note,
        reviewer: item.reviewer ?? '',
        reviewed_at: item.reviewed_at,
      }),
    ),
    pending_count: await waitingRequests(db, me),
  };
});

post('/v1/rank/requests.php', async (call) => {
  const { db, me, body } = call;
  const { decision, note } = recordIn(body, decisionFields);
  const { member_id, new_rank, told: before } = await decide(db, me, idIn(body, 'id'), decision, note);
  const noticeOf = (why: string): Notice => ({
    type: 'rank',
    title: told[decision],
    message: '{note}',
    values: { rank: new_rank, note: decision === 'approve' ? '' : why || told.again },
    link_type: 'rank',
  });
  await notify(call, member_id, noticeOf(note), before === null ? undefined : noticeOf(before));
  return { success: true, pending_count: await waitingRequests(db, me) };
});
