import { setTimeout } from 'node:timers/promises';
import { fillNames } from '../../../common/outreach/campaigns';
import type { Connection, Database } from '../../core/database';
import { asCall, everyMinutes, soon } from '../../core/jobs';
import { sql } from '../../core/sql';
import { writeToEach } from '../../messenger/letters';
import { isInReach } from '../../messenger/rules';
import { notify } from '../../notifications/notify';
import { type PushMessage, sendPush } from '../../notifications/push';

/** So many messages are written at once; others are served before the next. */
export const mostAtOnce = 100;

/**
 * Writes the next messages of a campaign into the members' chats, each in the same transaction that notes it: none goes
 * out twice. Returns what the phones are to be told; nothing when all is delivered, or another server is at it.
 */
export async function deliverNext(db: Connection, id: number): Promise<PushMessage[] | undefined> {
  const campaign = await db.row(sql`
    select text, owner_id from campaigns where id = ${id} and state = 'sending' for update skip locked`);
  if (!campaign) return undefined;
  const sender = await db.row(sql`select id, full_name from members where id = ${campaign.owner_id}`);
  const waiting = await db.rows(sql`
    select d.id, m.id as member_id, m.full_name, coalesce(${isInReach(campaign.owner_id)}, false) as may
    from campaign_deliveries d left join members m on m.id = d.member_id
    where d.campaign_id = ${id} and d.status = 'pending' order by d.id limit ${mostAtOnce + 1}`);
  const isLast = waiting.length <= mostAtOnce;
  waiting.splice(mostAtOnce);
  const { messages, pushes } = await writeToEach(
    db,
    sender as { id: number; full_name: string },
    waiting
      .filter(({ may }) => may)
      .map(({ member_id, full_name }) => ({ to: member_id, text: fillNames(campaign.text, full_name) })),
  );
  const done = waiting.map((delivery) => ({ id: delivery.id, message_id: messages.get(delivery.member_id) }));
  await db.rows(sql`
    update campaign_deliveries d set message_id = w.message_id,
      status = case when w.message_id is null then 'failed' else 'sent' end,
      note = case when w.message_id is null then 'out_of_reach' else '' end
    from jsonb_to_recordset(${JSON.stringify(done)}::jsonb) w (id int, message_id int) where d.id = w.id`);
  if (isLast) await db.rows(sql`update campaigns set state = 'open' where id = ${id}`);
  return pushes;
}

/** Delivers what is left of a campaign. The phones are told after that, so that no slow one holds up a message or a job. */
export async function deliver(database: Database, id: number): Promise<void> {
  const all: PushMessage[] = [];
  for (;;) {
    // The embedded database keeps this process busy: others are answered in between.
    await setTimeout(20);
    const pushes = await database.transaction((db) => deliverNext(db, id));
    if (!pushes) break;
    all.push(...pushes);
  }
  soon(0, 'Push of a campaign', () => sendPush(database, all));
}

const readyToSend = {
  am: '📣 ያቀዱት መልእክት ለመላክ ዝግጁ ነው',
  en: '📣 Your planned message is ready for you to send',
  om: "📣 Ergaan karoorsite erguuf qophaa'eera",
  ti: '📣 ዝመደብኩምዎ መልእኽቲ ንምስዳድ ድሉው እዩ',
};

let next: ReturnType<typeof soon> | undefined;

/**
 * Opens the campaigns whose time has come, and delivers those into the app; the others wait for their member, who is told.
 * It also goes on where a server has stopped in the middle.
 */
export async function sendPlanned(database: Database): Promise<void> {
  await asCall(database, async (call) => {
    const due = await call.db.rows(sql`
      update campaigns c set state = case
        when m.status = 'blocked' then 'cancelled' when channel = 'inapp' then 'sending' else 'open' end
      from members m where m.id = c.owner_id and c.id in (
        select id from campaigns where state = 'planned' and scheduled_at <= now() for update skip locked)
      returning c.id, owner_id, state`);
    for (const { id, owner_id, state } of due)
      if (state === 'open')
        await notify(call, owner_id, {
          type: 'campaign',
          title: readyToSend,
          link_type: 'campaign',
          link_id: id,
          icon: 'campaign',
        });
  });
  for (const { id } of await database.rows(sql`select id from campaigns where state = 'sending' order by id`))
    await deliver(database, id);
  // Members choose a minute of the clock, and the job comes at any second.
  const row = await database.row(sql`
    select extract(epoch from min(scheduled_at) - now()) * 1000 as wait from campaigns where state = 'planned'`);
  clearTimeout(next);
  if (row?.wait != null && row.wait < 120_000)
    next = soon(Math.max(1000, row.wait), 'Planned campaigns', () => sendPlanned(database));
}
everyMinutes(1, 'send planned campaigns', sendPlanned);
