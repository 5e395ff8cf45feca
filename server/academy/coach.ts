/*
 * Serves the coach's chat: the questions left today, the history, asking, and a thumb for an
 * answer. Asking runs in two parts. prepare checks the question, gathers the member's standing,
 * has the rules answer and offers that to a model; the handler then counts the question and stores
 * both messages. coach_days holds the count for each member and day, coach_messages the
 * conversation.
 */
import { coachFields } from '../../common/academy/coach';
import { written } from '../core/ai';
import type { Connection, Row } from '../core/database';
import { today } from '../core/days';
import { cut, idIn, oneOfIn, pageIn, recordIn, wrongField } from '../core/fields';
import { get, type Me, post, Refusal } from '../core/http';
import { postSwitch } from '../core/late';
import { settings } from '../core/settings';
import { sql } from '../core/sql';
import { answerByRules, standingOf } from './coachAnswers';

const refusals = {
  empty: {
    am: 'ጥያቄዎን ይጻፉ።',
    en: 'Write your question first.',
    om: 'Dura gaaffii kee barreessi.',
    ti: 'መጀመርታ ሕቶኹም ጽሓፉ።',
  },
  limit: {
    am: 'የዛሬ ገደብ ላይ ደርሷል። ነገ እንደገና ይሞክሩ።',
    en: 'Daily limit reached. Please try again tomorrow.',
    om: "Daangaan har'aa guuteera. Boru irra deebi'ii yaali.",
    ti: 'ናይ ሎሚ ደረት በጺሑ። ጽባሕ እንደገና ፈትኑ።',
  },
  notFound: {
    am: 'ይህ መልስ አልተገኘም።',
    en: 'This answer was not found.',
    om: 'Deebiin kun hin argamne.',
    ti: 'እዚ መልሲ ኣይተረኽበን።',
  },
};

/**
 * A day without a row means no questions yet, hence 0. This is a plain read, so the count may have
 * grown by the time it is used.
 */
async function sentToday(db: Connection, me: Me): Promise<number> {
  const row = await db.row(sql`select questions from coach_days where member_id = ${me.id} and day = ${today}`);
  return row?.questions ?? 0;
}

get('/v1/ai/coach.php?action=credits', async ({ db, me }) => ({
  success: true,
  daily_limit: settings.coachQuestions,
  sent_today: await sentToday(db, me),
}));

/** The latest messages, oldest first. */
const latest = (db: Connection, me: Me, page = sql`limit 6`): Promise<Row[]> =>
  db.rows(sql`
    select * from (
      select id, role, content, thumb, created_at from coach_messages where member_id = ${me.id} order by id desc ${page}
    ) newest order by id`);

get('/v1/ai/coach.php?action=history', async ({ db, me, query }) => ({
  success: true,
  messages: await latest(db, me, pageIn(query, 30, 100)),
}));

/**
 * What prepare hands to the handler; text becomes the reply.
 */
interface Answer {
  question: string;
  text: string;
  is_ai: boolean;
}

/** A question counts when its answer is stored; of several at once no more are answered than the day allows. */
post<Answer>(
  '/v1/ai/coach.php?action=chat',
  async ({ db, me, prepared: { question, text, is_ai } }) => {
    // A setting of 0 means no limit, expressed as the largest number that fits the cast to int.
    const most = settings.coachQuestions || 2 ** 31 - 1;
    // Checks and counts in one statement, so questions sent together cannot pass the limit. With a
    // limit of 3, the row goes from 2 to 3; the next attempt fails the where, returns no row and
    // is refused.
    const day = await db.row(sql`
      insert into coach_days (member_id, day, questions) values (${me.id}, ${today}, 1)
      on conflict (member_id, day) do update set questions = coach_days.questions + 1
        where coach_days.questions < ${most}::int
      returning questions`);
    if (!day) throw new Refusal(429, refusals.limit);
    const store = (role: string, content: string) =>
      db.row(sql`
        insert into coach_messages (member_id, role, content) values (${me.id}, ${role}, ${content}) returning id`);
    // The question is stored first, so its id is lower and the history, sorted by id, shows it
    // before the answer.
    const asked = await store('user', question);
    const answer = await store('assistant', text);
    return { success: true, reply: text, is_ai, sent_today: day.questions, question_id: asked?.id, id: answer?.id };
  },
  {
    limit: { times: 60, minutes: 60 },
    async prepare(call) {
      const { db, me, body, language } = call;
      const { message: question } = recordIn(body, coachFields);
      if (!question) throw wrongField('message', refusals.empty);
      // Spares the work of an answer when the day is already used up. Questions arriving together
      // can all get past here; the insert in the handler decides.
      if (settings.coachQuestions && (await sentToday(db, me)) >= settings.coachQuestions)
        throw new Refusal(429, refusals.limit);
      const standing = await standingOf(call);
      const byRules = await answerByRules(call, question, standing);
      // byRules goes in twice: among the facts, for the model to improve on, and as the answer
      // when no model writes one. The conversation holds up to six earlier messages, without this
      // question, which is not stored yet. Phone numbers are taken off the prospects, and each
      // waiting list is cut to ten.
      const answer = await written(
        {
          instructions:
            'You are the business coach of a member of a network-marketing team and answer the last question. Field: "reply" (plain text without markup, at most 150 words: first what the member should do, with the names and figures from the facts, then how). Be honest: no promises of income, no pressure on prospects, nothing that the facts do not say. "by_rules" is an answer made by rules: better it, or write another when it misses the question.',
          facts: {
            question,
            conversation: (await latest(db, me)).map(({ role, content }) => ({ role, content: cut(content, 1000) })),
            member: { name: me.full_name, role: me.role },
            ...standing,
            waiting: Object.fromEntries(
              Object.entries(standing.waiting).map(([name, { rows, total }]) => [
                name,
                { total, first: rows.slice(0, 10).map(({ phone, ...prospect }) => prospect) },
              ]),
            ),
            by_rules: byRules,
          },
          language,
          // A reply that is not text, or is blank, counts as none.
          read: ({ reply }) => (typeof reply === 'string' && reply.trim() ? cut(reply.trim(), 5000) : undefined),
        },
        byRules,
      );
      return { question, ...answer };
    },
  },
);

/** What the member thinks of an answer; an empty thumb takes it back. */
postSwitch('/v1/ai/coach.php?action=thumb', async ({ db, me, body }) => {
  const thumb = oneOfIn(body, 'thumb', ['up', 'down'], null);
  // The condition lets members judge just the coach's answers to themselves; another id changes no
  // row and ends in 404.
  const answer = await db.row(sql`
    update coach_messages set thumb = ${thumb}
    where id = ${idIn(body, 'id')} and member_id = ${me.id} and role = 'assistant' returning id, thumb`);
  if (!answer) throw new Refusal(404, refusals.notFound);
  return { success: true, ...answer };
});
