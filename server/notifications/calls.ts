import type { Database, Row } from '../core/database';
import type { Call } from '../core/http';
import { everyMinutes, soon } from '../core/jobs';
import { sql } from '../core/sql';
import { sendPush } from './push';

/** How long phones ring. */
export const ringSeconds = 60;

const over = {
  missed: { am: '📞 ያልተነሳ ጥሪ', en: '📞 Missed call', om: '📞 Bilbila hin kaafamne', ti: '📞 ዘይተላዕለ ጻውዒት' },
  answered: { am: '📞 ተነስቷል', en: '📞 Answered', om: '📞 Kaafameera', ti: '📞 ተላዒሉ' },
  ended: { am: '📞 ጥሪው አልቋል', en: '📞 Call ended', om: '📞 Bilbilli xumurame', ti: '📞 ጻውዒት ተዛዚሙ' },
};

/** Rings on all phones of a member until `stopRinging`; after a minute they show a missed call instead. */
export async function ringForCall(
  call: Pick<Call, 'db' | 'later'>,
  member: number,
  { call_id, room_id, caller }: { call_id: number; room_id: number; caller: string },
): Promise<void> {
  await call.db.rows(sql`
    insert into ringing_calls (call_id, member_id, room_id, caller, until)
    values (${call_id}, ${member}, ${room_id}, ${caller}, now() + ${ringSeconds}::int * interval '1 second')`);
  call.later(async (database) => {
    soon(ringSeconds * 1000, 'End of a ring', () => endOldRings(database));
    await sendPush(database, [
      {
        to: member,
        type: 'call',
        title: `📞 ${caller}`,
        link_type: 'call',
        link_id: call_id,
        seconds: ringSeconds,
        urgent: true,
        topic: `call-${call_id}`,
      },
    ]);
  });
}

/** The call was answered or declined on one phone, or its caller has given up: no phone rings for it any more. */
export async function stopRinging(
  call: Pick<Call, 'db' | 'later'>,
  callId: number,
  outcome: keyof typeof over,
): Promise<void> {
  const rings = await call.db.rows(sql`delete from ringing_calls where call_id = ${callId} returning *`);
  call.later((database) => replaceRings(database, rings, outcome));
}

export async function endOldRings(database: Database): Promise<void> {
  await replaceRings(database, await database.rows(sql`delete from ringing_calls where until <= now() returning *`));
}
everyMinutes(1, 'end rings', endOldRings);

/** A browser cannot take back a notification while its app is closed, but another one can take its place. */
const replaceRings = (database: Database, rings: Row[], outcome: keyof typeof over = 'missed'): Promise<void> =>
  sendPush(
    database,
    rings.map(({ call_id, member_id, room_id, caller }) => ({
      to: member_id,
      type: 'call_over',
      title: over[outcome],
      body: caller,
      link_type: 'chat',
      link_id: room_id,
      call_id,
      missed: outcome === 'missed',
      // Only a missed call is news to a phone that was away.
      ...(outcome !== 'missed' && { seconds: ringSeconds }),
      urgent: true,
      topic: `call-${call_id}`,
    })),
  );
