import { list, whole } from '../../common/fields';
import { pollFields } from '../../common/messenger/poll';
import * as shared from '../../common/sharedWords';
import { changesOn } from '../core/changes';
import { idIn, listIn, recordIn, wholeIn, wrongField } from '../core/fields';
import { type Call, post, Refusal } from '../core/http';
import { postSwitch } from '../core/late';
import { sql } from '../core/sql';
import { asItStands } from '../core/writtenOnce';
import { addMessage, heldMessage, noteChange, readMessages } from './messages';
import { notifyOfMessage } from './notices';
import { checkMayAnswer, checkMayWrite, heldRoom } from './rules';

const words = {
  incomplete: {
    am: 'ጥያቄ እና ቢያንስ ሁለት አማራጮች ያስፈልጋሉ።',
    en: 'A poll needs a question and at least two options.',
    om: 'Filannoon gaaffii fi yoo xiqqaate filannoowwan lama barbaada.',
    ti: 'ምርጫ ሕቶን እንተወሓደ ክልተ ኣማራጺታትን የድልዮ።',
  },
  noChoice: shared.unknownChoice,
};

async function writePoll(call: Call) {
  const { db, me, body } = call;
  const room = await heldRoom(db, me.id, idIn(body, 'room_id'));
  checkMayWrite(room);
  const { question: text, ...detail } = recordIn(body, pollFields);
  detail.options = detail.options.filter(Boolean);
  if (!text || detail.options.length < 2) throw wrongField(text ? 'options' : 'question', words.incomplete);
  let id = idIn(body, 'id');
  if (id) {
    // Whoever has voted did so for these words.
    const changed = await db.row(sql`
      update chat_messages m set text = ${text}, detail = ${JSON.stringify(detail)}::jsonb
      where id = ${id} and room_id = ${room.id} and sender_id = ${me.id} and type = 'poll'
        and not exists (select from chat_votes where message_id = m.id)
      returning id, room_id`);
    if (changed) await noteChange(db, changed);
    else
      await asItStands(
        call,
        sql`select from chat_messages where id = ${id} and room_id = ${room.id} and sender_id = ${me.id} and type = 'poll'`,
      );
  } else {
    id = await addMessage(db, room.id, me.id, { type: 'poll', text, detail });
    await notifyOfMessage(call, room, id);
  }
  const [data] = await readMessages(call, sql`select * from chat_messages where id = ${id}`);
  return { success: true, data };
}
post('/v1/messenger/msgs.php?action=poll_create', writePoll, { makes: { id: ({ data }) => data.id } });

/** `options` is the whole choice of this member; an empty one takes it back. */
postSwitch('/v1/messenger/msgs.php?action=poll_vote', async (call) => {
  const { db, me, body } = call;
  const { room, message } = await heldMessage(db, me.id, idIn(body, 'id'));
  checkMayAnswer(room);
  const { options = [], multi = false } = message.type === 'poll' ? message.detail : {};
  const votes = await db.rows(sql`
    select choice from chat_votes where message_id = ${message.id} and member_id = ${me.id} order by choice`);
  const choices = { options: list(pollFields.options.upTo, whole()) };
  const asked = changesOn({ options: votes.map(({ choice }) => choice) }, body, choices);
  const chosen = new Set(
    listIn(asked, 'options', pollFields.options.upTo, (sent, field) => wholeIn(sent, field) ?? -1),
  );
  const isKnown = [...chosen].every((choice) => choice >= 0 && choice < options.length);
  if (!options.length || !isKnown || (!multi && chosen.size > 1)) throw new Refusal(400, words.noChoice);
  await db.rows(sql`delete from chat_votes where message_id = ${message.id} and member_id = ${me.id}`);
  await db.rows(sql`
    insert into chat_votes (message_id, member_id, choice) select ${message.id}, ${me.id}, unnest(${[...chosen]}::int[])`);
  await noteChange(db, message);
  const [changed] = await readMessages(call, sql`select * from chat_messages where id = ${message.id}`);
  return { success: true, poll: changed?.poll };
});
