/*
 * Takes members' questions, finds the leader who should answer each, and carries the answer back.
 * A question is stored first and then given its leader by addressQuestions, which runs after each
 * asking and again every ten minutes for all that are pending. An answer is accepted by one update
 * that holds all its conditions, and it ends the leader's notice and sends one to the asker. An
 * answer sent anew by its writer puts the question back to pending and takes the same path again.
 */
import { answerFields, type ListedQuestion, questionFields } from '../../common/academy/question';
import { leads } from '../../common/leaders';
import * as shared from '../../common/sharedWords';
import type { Row } from '../core/database';
import { cutTextIn, idIn, oneOfIn, pageIn, recordIn, textIn, wrongField } from '../core/fields';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { asCall, everyMinutes } from '../core/jobs';
import { leaderInCharge } from '../core/members';
import { hasText } from '../core/search';
import { assigned, type Sql, sql } from '../core/sql';
import { asItStands } from '../core/writtenOnce';
import { noticeIsDone, notify, notifyOfAll } from '../notifications/notify';

const refused = {
  short: {
    am: 'ጥያቄው ቢያንስ 5 ፊደል ሊኖረው ይገባል።',
    en: 'The question needs at least 5 characters.',
    om: 'Gaaffichi yoo xiqqaate qubee 5 qabaachuu qaba.',
    ti: 'እቲ ሕቶ እንተወሓደ 5 ፊደል ክህልዎ ኣለዎ።',
  },
  nobody: {
    am: 'በግል የሚመልስልዎ ሊደር ከበላይዎ የለም። ጥያቄውን ለሁሉም ይክፈቱት።',
    en: 'No leader stands above you who could answer in private. Make the question public.',
    om: 'Hogganaan dhuunfaatti siif deebisu si ol hin jiru. Gaafficha hundaaf bani.',
    ti: 'ብውልቂ ዝምልሰልኩም መራሒ ኣብ ልዕሌኹም የለን። ነቲ ሕቶ ንኹሉ ክፈትዎ።',
  },
  empty: shared.nothingWritten,
  answered: {
    am: 'ይህ ጥያቄ አሁን የእርስዎን መልስ አይጠብቅም።',
    en: 'This question is no longer waiting for your answer.',
    om: 'Gaaffiin kun kana booda deebii kee hin eegu.',
    ti: 'እዚ ሕቶ ሕጂ መልስኹም ኣይጽበን እዩ።',
  },
};
/**
 * The title with {n} is for several questions told in one notice, the one with {name} for a single
 * question.
 */
const told = {
  question: {
    am: '❓ አዲስ ጥያቄ፦ {name}',
    en: '❓ New question: {name}',
    om: '❓ Gaaffii haaraa: {name}',
    ti: '❓ ሓድሽ ሕቶ፦ {name}',
  },
  questions: {
    am: '❓ ጥያቄዎች እርስዎን ይጠብቃሉ፦ {n}',
    en: '❓ Questions waiting for you: {n}',
    om: '❓ Gaaffiiwwan si eegaa jiru: {n}',
    ti: '❓ ሕቶታት ይጽበዩኹም ኣለዉ፦ {n}',
  },
  answer: {
    am: '💬 ለጥያቄዎ መልስ፦ {name}',
    en: '💬 Answer to your question: {name}',
    om: '💬 Deebii gaaffii keetii: {name}',
    ti: '💬 መልሲ ንሕቶኹም፦ {name}',
  },
};

/**
 * The keys are also the values that the query may send. Each condition speaks of the table
 * questions as q, so a query that uses one needs that alias.
 */
const scopes: Record<'my' | 'incoming' | 'all', (me: Me) => Sql> = {
  my: (me) => sql`q.user_id = ${me.id}`,
  incoming: (me) => sql`q.leader_id = ${me.id}`,
  all: () => sql`q.is_public`,
};

/** The caller's own questions, those addressed to the caller with what waits first, or all public ones; the newest first.
 * `first` is the one that the caller looks for. */
get('/v1/qna/list.php', async ({ db, me, query }) => {
  const scope = oneOfIn(query, 'scope', scopes, 'my');
  const status = oneOfIn(query, 'status', ['all', 'pending', 'answered', 'closed'], 'all');
  const search = textIn(query, 'search', 200);
  // The count and the page share this condition, so the total fits the list. A status of 'all'
  // matches every row; 'pending' matches only where q.status is the same.
  const which = sql`
    ${scopes[scope](me)} and ${status} in ('all', q.status)
    and ${hasText(sql`q.question || ' ' || q.category`, search)}`;
  const count = await db.row(sql`select count(*)::int as total from questions q where ${which}`);
  // True sorts before false with desc. In 'incoming' with first 12, where 9 and 15 wait and 14 is
  // answered, the order is 12, 15, 9, 14. In other scopes the second key is false for all rows.
  // The left join keeps questions that nobody has answered.
  const data = await db.rows<ListedQuestion>(sql`
    select q.*, asker.full_name as asker_name, answerer.full_name as answerer_name, answerer.role as answerer_role
    from questions q join members asker on asker.id = q.user_id left join members answerer on answerer.id = q.answered_by
    where ${which} order by q.id = ${idIn(query, 'first')} desc,
      ${scope === 'incoming'} and q.status = 'pending' desc, q.id desc ${pageIn(query, 30, 100)}`);
  return { success: true, data, total: count?.total };
});

/** Addresses what waits to who is in charge now, unless it lies with somebody who can still answer, and tells them. */
async function addressQuestions(call: Pick<Call, 'db' | 'later'>, which = sql`true`): Promise<Row[]> {
  // A question stays where it is while its leader is active and either super admin or a leader in
  // the asker's upline; with no leader yet, it's always looked at. Nobody is given their own
  // question, and if no one is in charge the comparison with null leaves the row out. The second
  // copy of the table, before, is there because returning gives q.leader_id as just written, while
  // the former leader is needed too.
  const addressed = await call.db.rows(sql`
    update questions q set leader_id = ${leaderInCharge} from members m, questions before
    where m.id = q.user_id and before.id = q.id and q.status = 'pending' and ${which} and ${leaderInCharge} <> m.id and not exists (
      select from members l where l.id = q.leader_id and l.status = 'active'
        and (l.role = 'super_admin' or l.role = 'leader' and l.id = any(m.upline)))
    returning q.id, q.leader_id, before.leader_id as former, q.question, m.full_name`);
  // Whoever had it before no longer needs the notice; a new question has no former leader.
  for (const { id, former } of addressed)
    if (former) await noticeIsDone(call.db, former, { type: 'qna_question', link_id: id });
  const news = addressed.map(({ id, leader_id, question, full_name }) => ({
    to: leader_id,
    type: 'qna_question',
    title: told.question,
    message: '{question}',
    values: { name: full_name, question },
    link_type: 'qna_question',
    link_id: id,
  }));
  await notifyOfAll(call, news, { title: told.questions, line: '{name} · {question}' });
  return addressed;
}

// The leader may have been blocked, or the member moved, since it was asked.
everyMinutes(10, 'address questions to who leads now', (database) => asCall(database, addressQuestions));

post(
  '/v1/qna/ask.php',
  async (call) => {
    const { db, me, body } = call;
    const { question, is_public } = recordIn(body, questionFields);
    // Counted on the text as recordIn returns it, so spaces around it don't help a short question.
    if (question.length < questionFields.question.shortest) throw wrongField('question', refused.short);
    const id = idIn(body, 'id');
    const category = cutTextIn(body, 'category', 50) || 'general';
    // With an id this changes the caller's own question, but only while it's pending. If the
    // update finds no row, because it was answered meanwhile for example, the stored question is
    // asked for instead.
    const asked =
      (await db.row(
        id
          ? sql`
          update questions set ${assigned({ question, category, is_public })}, updated_at = now()
          where id = ${id} and user_id = ${me.id} and status = 'pending' returning id, leader_id`
          : sql`
          insert into questions (user_id, question, category, is_public)
          values (${me.id}, ${question}, ${category}, ${is_public}) returning id, leader_id`,
      )) ?? (await asItStands(call, sql`select id, leader_id from questions where id = ${id} and user_id = ${me.id}`));
    const addressed = await addressQuestions(call, sql`q.id = ${asked.id}`);
    // asked.leader_id is from before the addressing. An edited question that already lies with a
    // leader is not addressed again, yet passes thanks to it; a new private one that reached
    // nobody is refused.
    if (!is_public && !addressed.length && !asked.leader_id) throw new Refusal(409, refused.nobody);
    return { success: true, data: { id: asked.id } };
  },
  { limit: { times: 30, minutes: 60 }, makes: { id: ({ data }) => data.id } },
);

async function answerQuestion(call: Call) {
  const { db, me, body } = call;
  const { answer } = recordIn(body, answerFields);
  if (!answer) throw wrongField('answer', refused.empty);
  // The conditions are part of the update, so of two answers at once the second waits for the
  // first, finds the question no longer pending and changes nothing.
  const answered = await db.row(sql`
    update questions set status = 'answered', answer = ${answer}, answered_by = ${me.id}, answered_at = now(),
      updated_at = now()
    where id = ${idIn(body, 'question_id')} and status = 'pending' and user_id <> ${me.id}
      and (leader_id = ${me.id} or is_public) and ${leads(me)}
    returning id, user_id, leader_id`);
  if (!answered) throw new Refusal(409, refused.answered);
  const { id, user_id, leader_id } = answered;
  // The notice belongs to the leader addressed, who may be another than the one who answered a
  // public question.
  if (leader_id) await noticeIsDone(db, leader_id, { type: 'qna_question', link_id: id });
  await notify(call, user_id, {
    type: 'qna_answer',
    title: told.answer,
    message: '{answer}',
    values: { name: me.full_name, answer },
    link_type: 'qna_answer',
    link_id: id,
  });
  return { success: true, data: { id } };
}

/** Who never heard that the answer arrived may put it right: the question then waits for these words. */
async function answerAnew(call: Call) {
  const { db, me, body, isRepeated } = call;
  const id = idIn(body, 'id');
  // Found only if the caller's answer is the one that stands; otherwise answerQuestion decides as
  // for a first answer.
  const answered = await db.row(sql`select user_id from questions where id = ${id} and answered_by = ${me.id}`);
  // The same words again need no writing, and the asker isn't told twice.
  if (answered && isRepeated) return { success: true, data: { id } };
  if (answered) {
    // answerQuestion takes only pending questions, so without this step the new words would be
    // refused.
    await db.rows(sql`update questions set status = 'pending' where id = ${id}`);
    // The asker would otherwise keep the old notice beside the new one.
    await db.rows(sql`
      delete from notifications where member_id = ${answered.user_id} and type = 'qna_answer' and link_id = ${id}`);
  }
  return answerQuestion(call);
}

/** Who leads answers what is addressed to them, and what others ask in public. The first answer stands. */
post('/v1/qna/answer.php', answerQuestion, { makes: { id: ({ data }) => data.id, change: answerAnew } });
