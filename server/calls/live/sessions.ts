/*
 * Takes live sessions from planning to their close and tells people about each step. A session is
 * stored as scheduled, becomes live when its host starts it, and closes as ended or cancelled,
 * either at the host's request or through a timed job. The session row and the host's own row in
 * live_people are the shared state: creating writes both at once, and starting and the clean-up
 * job find the host through the second. Routes and jobs that change a status lock the session row
 * first, so two of them cannot act on the same old status. The remaining routes list sessions and
 * possible invitees, and the other jobs remind hosts and remove what guests and reactions leave
 * behind.
 */
import { type ListedLiveSession, liveFields } from '../../../common/calls/liveSession';
import { leads } from '../../../common/leaders';
import * as shared from '../../../common/sharedWords';
import { youtubeId } from '../../../common/youtube';
import type { Connection, Database, Row } from '../../core/database';
import { momentInWords } from '../../core/days';
import { idIn, oneOfIn, pageIn, recordIn, wrongField } from '../../core/fields';
import { type Call, get, post, Refusal } from '../../core/http';
import { asCall, everyMinutes } from '../../core/jobs';
import { legUnder, memberInSight } from '../../core/members';
import { assigned, bounded, columns, type Sql, sql, valuesOf } from '../../core/sql';
import { asItStands } from '../../core/writtenOnce';
import { inNetwork } from '../../network/figures';
import { notify } from '../../notifications/notify';
import { closeMediaRoom } from '../media';
import { sayInRoom } from './room';
import {
  heldAsHost,
  inviteLink,
  isHere,
  mayJoin,
  newCode,
  notFound,
  noticesAreDone,
  sessionFields,
  stillHosts,
} from './rules';

/**
 * The leaders and started texts go out with a 403 and a 409; the others are attached to the form
 * field that was wrong.
 */
const refusals = {
  leaders: {
    am: 'ላይቭ መጀመር የሚችሉት ሊደሮች ብቻ ናቸው።',
    en: 'Only leaders can start a live.',
    om: "Live jalqabuu kan danda'an hoggantoota qofa.",
    ti: 'ላይቭ ክጅምሩ ዝኽእሉ መራሕቲ ጥራይ እዮም።',
  },
  topic: {
    am: 'ርዕሱ ቢያንስ 3 ፊደል ይኑረው።',
    en: 'The topic needs at least 3 letters.',
    om: 'Mata dureen yoo xiqqaate qubee 3 qabaachuu qaba.',
    ti: 'ኣርእስቲ እንተወሓደ 3 ፊደል የድልዮ።',
  },
  past: shared.timeHasPassed,
  youtube: {
    am: 'ትክክለኛ የYouTube ሊንክ ያስገቡ',
    en: 'Enter a valid YouTube link',
    om: 'Liinkii YouTube sirrii galchi',
    ti: 'ቅኑዕ ሊንክ YouTube ኣእትዉ',
  },
  member: shared.chooseMember,
  started: {
    am: 'ይህ ላይቭ ተጀምሯል። ለመዝጋት «ስርጭቱን ጨርስ» ይጫኑ።',
    en: 'This live has started. End it instead.',
    om: 'Live kun jalqabeera. Xumuri.',
    ti: 'እዚ ላይቭ ተጀሚሩ እዩ። ወድእዎ።',
  },
};

/**
 * Placeholders such as {topic} are filled from the values that tell and remindHosts pass, so a new
 * placeholder needs a value there too. A plain string serves for all four languages. The begins
 * text has no title because it is a line said in the room, not a notice.
 */
const notices = {
  planned: {
    title: '📅 {topic}',
    message: {
      am: '{host} ላይቭ ይገናኙዎታል፦ {when}',
      en: '{host} goes live: {when}',
      om: '{host} live jalqabu: {when}',
      ti: '{host} ብላይቭ ክራኸቡኹም እዮም፦ {when}',
    },
  },
  invited: {
    title: {
      am: '👥 {host} ለላይቭ ጋብዘውዎታል',
      en: '👥 {host} invites you to a live',
      om: '👥 {host} live irratti si affeeraniiru',
      ti: '👥 {host} ናብ ላይቭ ዓዲሞምኹም',
    },
    message: '{topic} · {when}',
  },
  started: {
    title: '🔴 {host}: {topic}',
    message: {
      am: 'ላይቭ ተጀምሯል — ለመግባት ይንኩ',
      en: 'Live now — tap to join',
      om: 'Live jalqabeera — seenuuf tuqi',
      ti: 'ላይቭ ተጀሚሩ — ንምእታው ጠውቑ',
    },
  },
  calls: {
    title: {
      am: '🔴 {host} በላይቭ እየጠሩዎት ነው',
      en: '🔴 {host} is calling you to a live',
      om: '🔴 {host} live irratti si waamaa jiru',
      ti: '🔴 {host} ናብ ላይቭ ይጽውዑኹም ኣለዉ',
    },
    message: '{topic}',
  },
  reminder: {
    title: {
      am: '⏰ ላይቭዎን የሚጀምሩበት ሰዓት ደርሷል',
      en: '⏰ It is time to go live',
      om: "⏰ Yeroon live jalqabdu ga'eera",
      ti: '⏰ ላይቭ እትጅምሩሉ ሰዓት ኣኺሉ',
    },
    message: '{topic}',
  },
  begins: {
    am: '🔴 ላይቩ ተጀምሯል',
    en: '🔴 The live has started',
    om: '🔴 Live jalqabeera',
    ti: '🔴 ላይቭ ተጀሚሩ',
  },
};

/** Sessions in lists: with their descriptions, and for their host with the link for guests. */
async function listed({ db, me, site }: Call, which: Sql): Promise<ListedLiveSession[]> {
  // The aliases s, h, m and p are fixed by mayJoin and sessionFields. Here m is the caller and p
  // their own place, which is null for a session they have not joined; a left join keeps such
  // sessions in the list.
  const rows = await db.rows<Omit<ListedLiveSession, 'guest_link'> & { code: string | null }>(
    bounded(sql`
      select ${sessionFields}, s.type as session_type, s.description, s.host_id = ${me.id} as is_mine, p.code
      from live_sessions s join members h on h.id = s.host_id join members m on m.id = ${me.id}
      left join live_people p on p.session_id = s.id and p.member_id = m.id
      where ${which}`),
  );
  // The code is taken out of every row, so it reaches the app only inside the link, and only for
  // the host.
  return rows.map(({ code, ...session }) => ({
    ...session,
    guest_link: session.is_mine ? inviteLink(site, { ...session, code }) : '',
  }));
}

/** What is live or planned for the caller: what runs first, and of that the latest, which has its host. */
get('/v1/live/sessions.php?action=feed', async (call) => ({
  success: true,
  sessions: await listed(
    call,
    sql`s.status in ('live', 'scheduled') and ${mayJoin}
      order by s.status, s.started_at desc, s.scheduled_at, s.id limit 100`,
  ),
}));

/** The caller's own sessions, those to come first. */
get('/v1/live/sessions.php?action=list', async (call) => {
  // With 'all' the test below is true for each row, since 'all' is itself in the list; with
  // 'ended' it holds only where s.status is 'ended'. Within a status, the session nearest to now
  // comes first, whether past or to come: one in two hours stands before one three hours ago.
  const status = oneOfIn(call.query, 'status', ['all', 'scheduled', 'live', 'ended', 'cancelled'], 'all');
  return {
    success: true,
    sessions: await listed(
      call,
      sql`s.host_id = m.id and ${status} in ('all', s.status)
        order by s.status in ('live', 'scheduled') desc, s.status, abs(extract(epoch from s.scheduled_at - now())), s.id
        ${pageIn(call.query, 30, 100)}`,
    ),
  };
});

/** Whom the caller can meet, by leg; 0 is for who stands in none. */
get('/v1/live/sessions.php?action=invitees', async ({ db, me }) => {
  // A leg of 5 and a missing leg both turn into 0: nullif makes the 5 null, and coalesce makes
  // each null 0.
  const members = await db.rows(sql`
    select coalesce(nullif(${legUnder(me.id)}, 5), 0) as leg, m.id, m.full_name as name, m.profile_photo as photo,
      m.role, m.phone
    from members m where ${inNetwork(me)} and m.status = 'active' order by m.full_name, m.id`);
  // Group 0 is put last, and the order by name from the query survives the filter. The leg is
  // dropped from each member because the group already carries it.
  const legs = [1, 2, 3, 4, 0].map((leg) => ({
    leg,
    members: members.filter((member) => member.leg === leg).map(({ leg: _, ...member }) => member),
  }));
  return { success: true, legs: legs.filter((leg) => leg.members.length) };
});

/** A new session, by its columns. */
async function sessionIn({ db, me, body }: Call) {
  // The keys of the returned object become column names in the insert and the update, so whatever
  // is not a column of live_sessions must be taken out here.
  const sent = recordIn(body, liveFields);
  const { session_type: type, video_mode, external_video_url, target_leg, target_user_id, ...fields } = sent;
  if (fields.topic.length < 3) throw wrongField('topic', refusals.topic);
  const scheduled_at = fields.scheduled_at ?? new Date().toISOString();
  // Ten minutes of grace cover a slow form or a phone whose clock is behind: a time nine minutes
  // ago passes, one eleven minutes ago is refused.
  if (Date.parse(scheduled_at) < Date.now() - 10 * 60_000) throw wrongField('scheduled_at', refusals.past);
  // Null means that the session runs in the app's own room, while undefined means that no video
  // could be read from the link. Only the second is refused.
  const youtube_id = video_mode === 'youtube' ? youtubeId(external_video_url) : null;
  if (youtube_id === undefined) throw wrongField('external_video_url', refusals.youtube);
  // 'Leg 3' loses its first four characters and gives 3. When nothing follows them, Number('')
  // gives 0, which is refused below.
  const leg = type === 'Leg Call' ? Number(target_leg.slice('Leg '.length)) : null;
  if (leg === 0) throw wrongField('target_leg', shared.unknownChoice);
  const invited_id = type === '1-on-1' ? target_user_id : null;
  // Inviting oneself is refused because a session is never for its own host, so it would reach
  // nobody.
  if (type === '1-on-1' && (!invited_id || invited_id === me.id)) throw wrongField('target_user_id', refusals.member);
  if (invited_id) await memberInSight(db, me, invited_id);
  return { ...fields, type, leg, invited_id, scheduled_at, youtube_id };
}

// With an id in the body this changes a planned session, without one it adds a session. Both ways
// end in the same notice, which is sent only if the start is more than two minutes off.
post(
  '/v1/live/sessions.php?action=create',
  async (call) => {
    const { db, me } = call;
    if (!leads(me)) throw new Refusal(403, refusals.leaders);
    const session = await sessionIn(call);
    const names = Object.keys(session);
    let id = idIn(call.body, 'id');
    if (id) {
      // Only the host's own session that is still scheduled matches. Clearing reminded_at lets the
      // reminder come again at the new time.
      const changed = await db.row(sql`
        update live_sessions set ${assigned(session)}, reminded_at = null
        where id = ${id} and host_id = ${me.id} and status = 'scheduled' returning id`);
      const own = sql`select id from live_sessions where id = ${id} and host_id = ${me.id}`;
      // Returning here keeps a repeated call, or one that changed nothing, from deleting the
      // notices and telling everybody again.
      if (!changed || call.isRepeated) return { success: true, session: changed ?? (await asItStands(call, own)) };
      // Those who were told of it read the new time.
      await db.rows(sql`delete from notifications where link_type = 'live' and link_id = ${id}`);
    } else {
      // One statement adds the session and its host's place, so neither exists without the other.
      // The host needs that place to start the session, for endForsaken to find it, and to
      // publish, hence on_stage is true.
      const added = await db.row(sql`
        with added as (
          insert into live_sessions (host_id, ${columns(names)}) values (${me.id}, ${valuesOf(session, names)}) returning id
        )
        insert into live_people (session_id, member_id, code, on_stage) select id, ${me.id}, ${newCode()}, true from added
        returning session_id as id`);
      id = added?.id;
    }
    // Of one that starts now, the start tells.
    if (Date.parse(session.scheduled_at) > Date.now() + 2 * 60_000) await tell(call, id, 'planned');
    return { success: true, session: { id } };
  },
  // Each may tell thousands.
  { limit: { times: 30, minutes: 24 * 60 }, makes: { id: ({ session }) => session.id } },
);

/** Everybody whom a session is for or who has joined it, except who is in the room. */
const audienceOf = async (db: Connection, id: number): Promise<number[]> =>
  (
    await db.rows(sql`
      select m.id from live_sessions s join members h on h.id = s.host_id join members m on m.id <> h.id
      left join live_people p on p.session_id = s.id and p.member_id = m.id
      where s.id = ${id} and ${mayJoin} and not ${isHere}`)
  ).map((member) => member.id);

/**
 * The audience is worked out afresh at each call, so somebody who joined or was removed since the
 * planning is treated as they stand now.
 */
async function tell(call: Pick<Call, 'db' | 'later'>, id: number, what: 'planned' | 'started'): Promise<void> {
  const session = (await call.db.row(sql`
    select s.*, h.full_name as host from live_sessions s join members h on h.id = s.host_id where s.id = ${id}`)) as Row;
  const audience = await audienceOf(call.db, id);
  const toOne = session.type === '1-on-1';
  const { topic, host } = session;
  const about = { values: { topic, host, when: momentInWords(session.scheduled_at) }, link_type: 'live', link_id: id };
  if (what === 'planned') {
    const words = toOne ? notices.invited : notices.planned;
    await notify(call, audience, { type: 'live', ...words, ...about, icon: 'event', color: 'red', openly: true });
    return;
  }
  // This must come before the new notice, which has the type live_call and the same link, and
  // would otherwise be marked as done along with the old ones.
  await noticesAreDone(call.db, audience, id);
  const words = toOne ? notices.calls : notices.started;
  await notify(call, audience, {
    type: 'live_call',
    ...words,
    ...about,
    icon: 'campaign',
    color: 'red',
    openly: true,
    push: { urgent: true, seconds: 1800 },
  });
}

/** Begins a planned session. Whoever asks again has it running already, and nobody is told twice. */
post('/v1/live/sessions.php?action=start', async (call) => {
  const { db, me, body } = call;
  // The session row is locked before its status is read. Of two starts at once, the second waits,
  // then finds the session live and returns without telling anybody. An ended or cancelled session
  // is refused in here.
  const { session } = await heldAsHost(call, idIn(body, 'id'));
  if (session.status === 'live') return { success: true };
  if (!leads(me)) throw new Refusal(403, refusals.leaders); // no more, since it was planned
  await db.rows(sql`update live_sessions set status = 'live', started_at = now() where id = ${session.id}`);
  // People in the room are left out of the audience of tell, so this line is how they learn of the
  // start.
  await sayInRoom(db, session.id, 'system', notices.begins);
  await tell(call, session.id, 'started');
  return { success: true };
});

/** Closes a session for everybody; whoever was told of it reads that it is over. */
async function close(call: Pick<Call, 'db' | 'later'>, id: number, status: 'ended' | 'cancelled'): Promise<void> {
  // No status is checked here: callers must hold the row's lock and have seen that the session is
  // still live or scheduled.
  await call.db.rows(sql`update live_sessions set status = ${status}, ended_at = now() where id = ${id}`);
  const message = JSON.stringify(status === 'ended' ? shared.liveEnded : shared.cancelled);
  // This goes by link_type, so it covers planned, started and reminder notices alike, for whoever
  // received them.
  await call.db.rows(sql`
    update notifications set message = ${message}::jsonb, is_read = true where link_type = 'live' and link_id = ${id}`);
  call.later(() => closeMediaRoom(`live:${id}`));
}

/**
 * The lock keeps the status as read until the caller has acted on it, also against a start, which
 * locks the same row. Somebody else's session and an unknown id give the same answer.
 */
const ownStatus = async ({ db, me, body }: Call): Promise<string> => {
  const own = await db.row(sql`
    select status from live_sessions where id = ${idIn(body, 'id')} and host_id = ${me.id} for no key update`);
  if (!own) throw notFound();
  return own.status;
};

post('/v1/live/sessions.php?action=end', async (call) => {
  // A session that is already over is left as it is and still answers with success, so asking
  // twice keeps the first ended_at.
  if (['live', 'scheduled'].includes(await ownStatus(call))) await close(call, idIn(call.body, 'id'), 'ended');
  return { success: true };
});

post('/v1/live/sessions.php?action=cancel', async (call) => {
  const status = await ownStatus(call);
  // Only a planned session can be cancelled; one that has already ended or been cancelled falls
  // through to success unchanged.
  if (status === 'live') throw new Refusal(409, refusals.started);
  if (status === 'scheduled') await close(call, idIn(call.body, 'id'), 'cancelled');
  return { success: true };
});

/**
 * Ends what has lost its host: in the app after ten minutes; on YouTube, where the host may film without the app, after
 * four hours. What was never started is off after half a day. Where the host leads no more, nobody waits.
 */
export const endForsaken = (database: Database): Promise<void> =>
  asCall(database, async (call) => {
    // In PostgreSQL greatest passes over nulls, so a host never seen is counted from the start.
    // Started at 12:00 and last seen at 12:20, a session in the app is ended after 12:30. Rows
    // that another call holds are skipped, and the next run a minute later looks at them again.
    const forsaken = await call.db.rows(sql`
      select s.id, s.status from live_sessions s join members h on h.id = s.host_id
        join live_people p on p.session_id = s.id and p.member_id = s.host_id
      where s.status in ('live', 'scheduled') and not ${stillHosts}
        or s.status = 'live' and greatest(s.started_at, p.seen_at)
          < now() - case when s.youtube_id is null then interval '10 minutes' else interval '4 hours' end
        or s.status = 'scheduled' and greatest(s.scheduled_at, p.seen_at) < now() - interval '12 hours'
      for no key update of s skip locked`);
    for (const { id, status } of forsaken) await close(call, id, status === 'live' ? 'ended' : 'cancelled');
  });
everyMinutes(1, 'end live sessions without a host', endForsaken);

/** At its hour, the host of a planned session is reminded: nobody is told of it before it has started. */
export const remindHosts = (database: Database): Promise<void> =>
  asCall(database, async (call) => {
    // Marking and choosing happen in one statement, so no session is picked twice for the same
    // time. Created at 10:00 for 10:30, it is due from 10:29:30; created at 10:00 for 10:01, it
    // gets no reminder, as its host is there already. After two hours it is too late for one.
    const due = await call.db.rows(sql`
      update live_sessions set reminded_at = now()
      where status = 'scheduled' and reminded_at is null and scheduled_at <= now() + interval '30 seconds'
        and scheduled_at > greatest(created_at + interval '2 minutes', now() - interval '2 hours')
      returning id, host_id, topic`);
    for (const { id, host_id, topic } of due)
      await notify(call, host_id, {
        type: 'live',
        ...notices.reminder,
        values: { topic },
        link_type: 'live',
        link_id: id,
        icon: 'event',
        color: 'red',
        push: { urgent: true, seconds: 3600 },
      });
  });
everyMinutes(1, 'remind hosts of their live sessions', remindHosts);

/** Guests are forgotten after the session, in which they may still read that it is over. */
export const forgetGuests = (database: Database) =>
  database.rows(sql`
    update live_people p set guest_name = '', guest_phone = '', token_hash = null, code = null
    from live_sessions s
    where s.id = p.session_id and p.token_hash is not null and s.ended_at < now() - interval '1 hour'`);
// The rows stay, only emptied. As token_hash is cleared too, later runs pass them over, and a
// session without ended_at never matches.
everyMinutes(10, 'forget guests of live sessions', forgetGuests);
// Run every ten minutes with a limit of one minute, this leaves a reaction stored for about eleven
// minutes at most.
everyMinutes(10, 'forget reactions in live sessions', (database) =>
  database.rows(sql`delete from live_messages where type = 'reaction' and created_at < now() - interval '1 minute'`),
);
