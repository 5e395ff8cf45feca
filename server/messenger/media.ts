import { mostMegabytes } from '../../common/fileLimits';
import { idIn, oneOfIn, textIn, wholeIn } from '../core/fields';
import { typeOf } from '../core/fileKinds';
import { fileWords, uploadAs } from '../core/files';
import { type Call, get, post, Refusal } from '../core/http';
import {
  dropPrivate,
  forgetUnless,
  keepPrivate,
  linkFor,
  mayRead,
  privateAnswer,
  privateFile,
  smallPrivateAnswer,
} from '../core/privateFiles';
import { sql } from '../core/sql';
import type { Takes } from '../core/uploads';
import { messageFor } from './messages';

/** What members send each other. */
const takes = {
  image: { kinds: ['image'], megabytes: mostMegabytes.image },
  video: { kinds: ['video'], megabytes: mostMegabytes.video },
  voice: { kinds: ['audio'], megabytes: mostMegabytes.voice },
  file: { kinds: ['pdf', 'office', 'text', 'archive', 'audio', 'video', 'image'], megabytes: mostMegabytes.file },
} satisfies Takes;

/** Whose the files of messages are among the private ones. */
export const mediaOwner = 'chat message';

/** The file comes first; the message that is then sent names its `path`. */
post(
  '/v1/messenger/media.php',
  async (call) => {
    const upload = uploadAs(call, 'media', takes[oneOfIn(call.body, 'media_type', takes)]);
    const firstLook = call.body.media_type === 'image' ? upload?.firstLook : '';
    return { success: true, path: await keepPrivate(call, mediaOwner, upload, firstLook) };
  },
  {
    files: { media: { kinds: takes.file.kinds, megabytes: mostMegabytes.video } },
    limit: { times: 300, minutes: 60 },
  },
);

/** The file that a new message names: one that its sender has brought for it, with the server's own word on what it is. */
export async function sentFile({ db, me, body }: Call, type: string) {
  const path = textIn(body, 'media_path', 200);
  const file = await privateFile(db, path);
  if (file?.owner !== mediaOwner || file.member_id !== me.id) throw new Refusal(400, fileWords.missing);
  const isRight = type === 'file' || typeOf(file.file_name).startsWith(type === 'voice' ? 'audio' : type);
  if (!isRight) throw new Refusal(400, fileWords.wrong);
  const duration = type === 'voice' ? (wholeIn(body, 'duration') ?? 0) : 0;
  return { media: path, file_name: file.file_name, file_size: file.bytes, duration };
}

/** A message's file, or a photo in small, for whoever can see the message. */
get(
  '/v1/messenger/media.php',
  async ({ db, me, query }) => {
    const { message } = await messageFor(db, me.id, idIn(query, 'm'));
    const whole = await privateAnswer(db, message.media ?? '');
    // What cannot be made smaller is shown as it is.
    return textIn(query, 'thumb', 1) ? smallPrivateAnswer(message.media).catch(() => whole) : whole;
  },
  { byAddress: true },
);

/** An address of the same file for other apps, without the token: it ends after two hours. */
get('/v1/messenger/media.php?action=link', async (call) => {
  const { message } = await messageFor(call.db, call.me.id, idIn(call.query, 'm'));
  return { success: true, url: await linkFor(call, message.media ?? '') };
});
mayRead(mediaOwner, async ({ db, me }, { path }) => {
  const messages = await db.rows(sql`
    select m.id from chat_messages m join chat_members c on c.room_id = m.room_id and c.member_id = ${me.id}
    where m.media = ${path}`);
  for (const { id } of messages) if (await messageFor(db, me.id, id).catch(() => undefined)) return true;
  return false;
});

/** Removes files that no message holds any more; forwarded ones share theirs. */
export async function dropMedia(call: Pick<Call, 'db' | 'later'>, paths: (string | null)[]): Promise<void> {
  const free = await call.db.rows(sql`
    select distinct path from unnest(${paths}::text[]) path
    where path is not null and not exists (select from chat_messages where media = path)`);
  await dropPrivate(
    call,
    free.map(({ path }) => path),
  );
}
forgetUnless(mediaOwner, sql`exists (select from chat_messages where media = f.path)`);
