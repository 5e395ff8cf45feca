import { idIn } from '../core/fields';
import { get } from '../core/http';
import { roomOf } from './rules';

/** Whether people are talking in a group just now. */
get('/v1/messenger/voice.php', async ({ db, me, query }) => {
  await roomOf(db, me.id, idIn(query, 'room_id'));
  return { success: true, voice: { active: false, count: 0, title: '' } };
});
