import type { Database, Row } from '../../core/database';
import { sendPush } from '../../notifications/push';

/** How long phones ring. */
export const ringSeconds = 60;

/** Rings on all phones of the callee, also where the app is closed. */
export const ring = (database: Database, { id, callee_id, caller }: Row): Promise<void> =>
  sendPush(database, [
    {
      to: callee_id,
      type: 'call',
      title: `📞 ${caller}`,
      link_type: 'call',
      link_id: id,
      seconds: ringSeconds,
      urgent: true,
      topic: `call-${id}`,
    },
  ]);

const over = {
  missed: { am: '📞 ያልተነሳ ጥሪ', en: '📞 Missed call', om: '📞 Bilbila hin kaafamne', ti: '📞 ዘይተላዕለ ጻውዒት' },
  answered: { am: '📞 ተነስቷል', en: '📞 Answered', om: '📞 Kaafameera', ti: '📞 ተላዒሉ' },
  ended: { am: '📞 ጥሪው አልቋል', en: '📞 Call ended', om: '📞 Bilbilli xumurame', ti: '📞 ጻውዒት ተዛዚሙ' },
};

/** A browser cannot take back a notification while its app is closed, but another one can take its place. */
export const stopRinging = (
  database: Database,
  { id, callee_id, room_id, caller }: Row,
  outcome: keyof typeof over,
): Promise<void> =>
  sendPush(database, [
    {
      to: callee_id,
      type: 'call_over',
      title: over[outcome],
      body: caller,
      link_type: 'chat',
      link_id: room_id,
      call_id: id,
      missed: outcome === 'missed',
      // Only a missed call is news to a phone that was away.
      ...(outcome !== 'missed' && { seconds: ringSeconds }),
      urgent: true,
      topic: `call-${id}`,
    },
  ]);
