import { type ListedTask, taskFields } from '../../common/daily_work/task';
import { namesOf } from '../../common/fields';
import * as shared from '../../common/sharedWords';
import { changesOn } from '../core/changes';
import type { Connection, Row } from '../core/database';
import { clock } from '../core/days';
import { fieldsIn, idIn, oneOfIn, type Sent, wrongField } from '../core/fields';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { postSwitch, tappedAt } from '../core/late';
import { assigned, bounded, columns, type Sql, sql, valuesOf } from '../core/sql';
import { appointmentsBeyond, appointmentsOf } from '../prospects/prospects';
import { entriesAhead } from './calendar';

const refusals = {
  title: shared.enterTitle,
  notFound: {
    am: 'ይህ ተግባር አልተገኘም።',
    en: 'This task was not found.',
    om: 'Hojiin kun hin argamne.',
    ti: 'እዚ ዕማም ኣይተረኽበን።',
  },
};

/** As the app reads a task. The column of `due_date` is `due_at`; all else stands under its own name. */
const listed = sql`
  id, ${columns(namesOf(taskFields).filter((name) => name !== 'due_date'))}, ${clock(sql`due_at`)} as due_date,
  case when completed_at is null then 'pending' else 'done' end as status, completed_at is not null as is_completed,
  completed_at is not null as completed, ${clock(sql`coalesce(completed_at, updated_at)`)} as updated_at`;

const ownTasks = (db: Connection, me: Me, which: Sql): Promise<ListedTask[]> =>
  db.rows(bounded(sql`select ${listed} from tasks where member_id = ${me.id} and ${which}`));

const mostOpen = 1000;

/**
 * The member's own tasks and, beside them, appointments and what the calendar holds: the agenda asks once for all. Of what
 * is open and too far from now to be listed, `beyond` counts what is late and what is still ahead.
 */
async function listTasks({ db, me }: Call) {
  // Of very many the nearest: what is added for today must not stand behind a year of old ones.
  const nearest = sql`completed_at is null order by abs(extract(epoch from coalesce(due_at, created_at) - now())), id`;
  const data = await ownTasks(db, me, sql`${nearest} limit ${mostOpen}::int`);
  data.push(...(await ownTasks(db, me, sql`completed_at is not null order by completed_at desc, id limit 200`)));
  const done = await db.row(
    sql`select count(*) as count from tasks where member_id = ${me.id} and completed_at is not null`,
  );
  const beyond = await db.row(sql`
    select (count(*) filter (where due_at < now()))::int as late, (count(*) filter (where due_at >= now()))::int as ahead
    from (select due_at from tasks where member_id = ${me.id} and ${nearest} offset ${mostOpen}::int) task`);
  const [appointments, events] = [await appointmentsOf(db, me), await entriesAhead(db, me)];
  const others = await appointmentsBeyond(db, me);
  return {
    success: true,
    data,
    done: done?.count,
    appointments,
    events,
    beyond: { late: beyond?.late + others?.late, ahead: beyond?.ahead + others?.ahead },
  };
}
get('/v1/ibo/todo_list.php', listTasks);
get('/v1/trainee/todo_list.php', listTasks);

/** What of a task a call brings along, by its columns; what it does not mention is not in it. */
function fieldsFrom(body: Sent): Row {
  const { due_date: due_at, ...fields } = fieldsIn(body, taskFields);
  if (fields.title === '') throw wrongField('title', refusals.title);
  return due_at === undefined ? fields : { ...fields, due_at };
}

/** Adds a task to a member's list; fields that are not given are empty. */
export async function addTask(db: Connection, member: number, fields: Row): Promise<ListedTask> {
  const names = Object.keys(fields);
  return (await db.row<ListedTask>(sql`
    insert into tasks (member_id, ${columns(names)}) values (${member}, ${valuesOf(fields, names)})
    returning ${listed}`)) as ListedTask;
}

const createTask = async ({ db, me, body }: Call) => ({
  success: true,
  data: await addTask(db, me.id, fieldsFrom({ title: '', ...body })),
});

/** Changes an own task; `changesTo` is given the task as it is. */
async function changeTask(call: Call, changesTo: (task: Row) => Row) {
  const { db, me, body } = call;
  const task = await db.row(
    sql`select * from tasks where id = ${idIn(body, 'id')} and member_id = ${me.id} for update`,
  );
  if (!task) throw new Refusal(404, refusals.notFound);
  const changes = assigned({ ...changesTo(task), updated_at: sql`now()` });
  const data = await db.row<ListedTask>(sql`update tasks set ${changes} where id = ${task.id} returning ${listed}`);
  return { success: true, data };
}

const updateTask = (call: Call) =>
  changeTask(call, (task) => fieldsFrom(changesOn({ ...task, due_date: task.due_at }, call.body, taskFields)));
post('/v1/ibo/todo_update.php', updateTask);
post('/v1/trainee/todo_update.php', updateTask);

const makes = { id: ({ data }: { data: ListedTask }) => data.id, change: updateTask };
post('/v1/ibo/todo_create.php', createTask, { makes });
post('/v1/trainee/todo_create.php', createTask, { makes });

const toggleTask = (call: Call) =>
  changeTask(call, (task) => {
    const done = oneOfIn(call.body, 'status', ['done', 'pending']) === 'done';
    return { completed_at: done ? (task.completed_at ?? tappedAt(call.body)) : null };
  });
postSwitch('/v1/ibo/todo_toggle.php', toggleTask);
postSwitch('/v1/trainee/todo_toggle.php', toggleTask);

async function deleteTask({ db, me, body }: Call) {
  const task = await db.row(
    sql`delete from tasks where id = ${idIn(body, 'id')} and member_id = ${me.id} returning id`,
  );
  if (!task) throw new Refusal(404, refusals.notFound);
  return { success: true, data: task };
}
post('/v1/ibo/todo_delete.php', deleteTask);
post('/v1/trainee/todo_delete.php', deleteTask);
