/*
 * Works out what a member could do next and turns it into tasks. stepsFor runs in the prepare
 * stage and returns groups of candidate steps, each with its limit; the handler receives them as
 * prepared, drops what the member has already dealt with, and adds the rest through addTask. The
 * table coach_tasks is the memory between requests: for each member and subject it keeps the last
 * occasion and the task made for it. That memory must be read under the lock and written after
 * each added task.
 */
import { say, type Values, type Words } from '../../common/words';
import type { Row } from '../core/database';
import { startOf, today } from '../core/days';
import { type Call, post } from '../core/http';
import { sql } from '../core/sql';
import { addTask } from '../daily_work/tasks';
import { readableProspect } from '../prospects/activity';
import { adviceOnProspect } from '../prospects/advice';
import { inTeam } from '../team_reports/legReport';
import { peopleIn, toCall } from '../team_reports/people';
import { type Standing, standingOf, topicOf } from './coachAnswers';
import { practice, tasks } from './coachWords';

interface Step {
  /** What the task is about, and what for: for the same occasion it is added once. */
  subject: string;
  occasion: string;
  title: Words;
  values?: Values;
  /** What stands below the title, where that is not the advice on a prospect. */
  detail?: Words;
  prospect?: number;
}

/** What a member could do now, by kind, the most urgent first; and how much of each fits into a plan. */
async function stepsFor(
  caller: Call,
  { waiting, goals, lessons: { next } }: Standing,
): Promise<[Step[], most: number][]> {
  const { db, me } = caller;
  const silent = toCall(await peopleIn(db, me, inTeam(caller)));
  // The ISO year goes with the ISO week, so a week across New Year keeps one key: 30 December 2024
  // gives 2025-01. Without a message in the last day, question is null.
  const { day, week, question } = (await db.row(sql`
    select ${today}::text as day, to_char(${today}, 'IYYY-IW') as week,
      (select content from coach_messages where member_id = ${me.id} and role = 'user'
        and created_at > now() - interval '1 day' order by id desc limit 1) as question`)) as Row;
  const call = ({ id, full_name, next_followup_at }: Row): Step => ({
    subject: `prospect ${id}`,
    occasion: next_followup_at ?? 'first call',
    title: tasks.call,
    values: { name: full_name },
    prospect: id,
  });
  // A prospect in both lists would give the same subject twice in one plan, and both would be
  // added.
  const late = new Set(waiting.overdue.rows.map(({ id }) => id));
  const topic = topicOf(question ?? '') as keyof typeof practice;
  const others: Step[] = [];
  if (practice[topic]) others.push({ subject: `talk ${topic}`, occasion: week, title: practice[topic] });
  if (next)
    others.push({
      subject: `lesson ${next.id}`,
      occasion: 'open',
      title: tasks.lesson,
      values: { lesson: next.title },
      detail: tasks.lessonWhy,
    });
  // Trainees learn first, and have no page for prospects.
  if (me.role !== 'trainee') {
    if (!goals.weekly?.sales) others.push({ subject: 'goal', occasion: week, title: tasks.goal });
    if (!late.size && !waiting.uncalled.total) others.push({ subject: 'names', occasion: day, title: tasks.names });
  }
  // Up to four steps can stand in others, so names waits while practice, lesson and goal fill the
  // three places.
  return [
    [waiting.overdue.rows.map(call), 3],
    [
      silent.map(({ id, full_name }) => ({
        subject: `member ${id}`,
        occasion: week,
        title: tasks.call,
        values: { name: full_name },
        detail: tasks.member,
      })),
      1,
    ],
    [waiting.uncalled.rows.filter(({ id }) => !late.has(id)).map(call), 2],
    [others, 3],
  ];
}

/** Puts the next steps into the member's to-do list; those that stand there, or were done, are not added again. */
post<[Step[], number][]>(
  '/v1/ai/coach.php?action=generate_plan',
  async ({ db, me, language, site, prepared }) => {
    // Makes a second request of the same member wait until this transaction ends; otherwise both
    // could read the same state and add the same tasks.
    await db.rows(sql`select pg_advisory_xact_lock(145, ${me.id}::int)`);
    const known = await db.rows(sql`
      select subject, occasion, coalesce(t.id is not null and t.completed_at is null, false) as is_open
      from coach_tasks c left join tasks t on t.id = c.task_id where c.member_id = ${me.id}`);
    const before = new Map(known.map((task) => [task.subject, task]));
    const isOpen = ({ subject }: Step) => before.get(subject)?.is_open === true;
    // A task that was completed or deleted blocks its subject only for that occasion: a goal step
    // done in 2025-07 is offered again in 2025-08.
    const isOver = (step: Step) => !isOpen(step) && before.get(step.subject)?.occasion === step.occasion;
    // Finished steps go before the cut, so later ones move up; open ones go after it, so they
    // still use a place. With a limit of 3 and five calls, the first over and the second open, the
    // third and fourth are added.
    const steps = prepared.flatMap(([all, most]) =>
      all
        .filter((step) => !isOver(step))
        .slice(0, most)
        .filter((step) => !isOpen(step)),
    );

    // This evening, or tomorrow at noon when the day is over.
    const evening = sql`${startOf(today)} + interval '18 hours'`;
    // From 17:00 on, 18 + 18 = 36 hours after the start of today.
    const due = await db.row(sql`
      select case when now() < ${evening} - interval '1 hour' then ${evening} else ${evening} + interval '18 hours' end as at`);
    const plan: Row[] = [];
    for (const { subject, occasion, title, values, detail, prospect: id } of steps) {
      // When the prospect cannot be read, the call is still added, with an empty description and
      // normal priority.
      const prospect = id && (await readableProspect(db, me, id));
      const description = prospect
        ? [adviceOnProspect(prospect, language, site).next_step, prospect.phone].filter(Boolean).join('\n')
        : detail
          ? say(detail, language)
          : '';
      const task = await addTask(db, me.id, {
        title: say(title, language, values),
        description,
        priority: prospect ? 'high' : 'normal',
        due_at: due?.at,
      });
      // Overwriting loses no open task, since steps with one were filtered out above.
      await db.rows(sql`
        insert into coach_tasks (member_id, subject, occasion, task_id) values (${me.id}, ${subject}, ${occasion}, ${task.id})
        on conflict (member_id, subject) do update set occasion = excluded.occasion, task_id = excluded.task_id`);
      plan.push({ id: task.id, title: task.title, detail: description, priority: task.priority, status: task.status });
    }
    return { success: true, plan };
  },
  {
    limit: { times: 60, minutes: 60 },
    prepare: async (caller) => stepsFor(caller, await standingOf(caller)),
  },
);
