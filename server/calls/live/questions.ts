/*
 * Lets people in a live put questions, vote for them and read them, and lets the host answer.
 * Listing only looks up the caller's place, while the writing calls take it through heldPlace or
 * heldAsHost. Votes and answers name just a question, so questionOf first finds the session it
 * belongs to, and the caller's place is then checked in that session.
 */
import { answerFields, questionFields } from '../../../common/calls/liveRoom';
import { changesOn } from '../../core/changes';
import type { Row } from '../../core/database';
import { idIn, recordIn, wrongField } from '../../core/fields';
import { type Call, get, post, Refusal } from '../../core/http';
import { sql } from '../../core/sql';
import { asItStands } from '../../core/writtenOnce';
import { heldAsHost, heldPlace, nameOf, often, placeOf, refusals } from './rules';

const texts = {
  noAnswer: { am: 'መልስ ያስገቡ', en: 'Enter an answer', om: 'Deebii galchi', ti: 'መልሲ ኣእትዉ' },
  notFound: {
    am: 'ይህ ጥያቄ አልተገኘም።',
    en: 'This question was not found.',
    om: 'Gaaffiin kun hin argamne.',
    ti: 'እዚ ሕቶ ኣይተረኽበን።',
  },
};

/** The questions of a session, those with the most votes first. */
get(
  '/v1/live/questions.php?action=list',
  async (call) => {
    const { session, kicked } = await placeOf(call, idIn(call.query, 'session_id'));
    // Someone who was removed gets an empty list and no error. Guests have no row in members,
    // hence the left join. With equal votes the older question stands first.
    const questions = await call.db.rows(sql`
      select q.id, ${nameOf} as display_name, q.text, q.answer is not null as is_answered,
        coalesce(q.answer, '') as answer_text,
        (select count(*)::int from live_question_votes where question_id = q.id) as votes
      from live_questions q join live_people p on p.id = q.person_id left join members m on m.id = p.member_id
      where q.session_id = ${session.id} and not ${kicked} order by votes desc, q.id limit 200`);
    return { success: true, questions };
  },
  { open: true },
);

post(
  '/v1/live/questions.php?action=ask',
  async (call) => {
    const { session, person_id } = await heldPlace(call, idIn(call.body, 'session_id'));
    const { text } = recordIn(call.body, questionFields);
    if (!text) throw wrongField('text', refusals.question);
    const id = idIn(call.body, 'id');
    // With an id the person rewords a question of their own, as long as it has no answer; without
    // one a new question is made. If the update finds no row, for instance because the host has
    // answered meanwhile, the answer rests on that person's question as it stands.
    const asked =
      (await call.db.row(
        id
          ? sql`
          update live_questions set text = ${text}
          where id = ${id} and person_id = ${person_id} and answer is null returning id`
          : sql`
          insert into live_questions (session_id, person_id, text) values (${session.id}, ${person_id}, ${text})
          returning id`,
      )) ?? (await asItStands(call, sql`select id from live_questions where id = ${id} and person_id = ${person_id}`));
    return { success: true, id: asked.id };
  },
  { ...often, makes: { id: ({ id }) => id } },
);

async function questionOf({ db, body }: Call): Promise<Row> {
  const question = await db.row(sql`select id, session_id, answer from live_questions where id = ${idIn(body, 'id')}`);
  if (!question) throw new Refusal(404, texts.notFound);
  return question;
}

post('/v1/live/questions.php?action=answer', async (call) => {
  // The question is read twice: first to learn its session, then again once the host holds that
  // session, so that the change is compared with the answer as it stands now.
  const { session_id } = await questionOf(call);
  await heldAsHost(call, session_id);
  const { id, answer: answer_text } = await questionOf(call);
  const { answer_text: answer } = recordIn(changesOn({ answer_text }, call.body, answerFields), answerFields);
  if (!answer) throw wrongField('answer_text', texts.noAnswer);
  await call.db.rows(sql`update live_questions set answer = ${answer} where id = ${id}`);
  return { success: true };
});

/** One vote each, however often it is sent. */
post(
  '/v1/live/questions.php?action=vote',
  async (call) => {
    // The session is taken from the question and not from the body, so a vote needs a place in the
    // room where the question was asked.
    const { id, session_id } = await questionOf(call);
    const { person_id } = await heldPlace(call, session_id);
    await call.db.rows(sql`
      insert into live_question_votes (question_id, person_id) values (${id}, ${person_id}) on conflict do nothing`);
    return { success: true };
  },
  often,
);
