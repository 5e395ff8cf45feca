import { leads, seesEverybody } from '../../common/leaders';
import { infoKinds } from '../../common/library/infoCenter';
import { idIn, linkIn, oneOfIn, textIn, wrongField } from '../core/fields';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { sql } from '../core/sql';
import { byLanguage } from '../core/texts';

const refusals = {
  noTitle: {
    am: 'ስም ወይም ርዕስ ያስገቡ',
    en: 'Enter a name or title',
    om: 'Maqaa yookaan mata duree galchi',
    ti: 'ስም ወይ ኣርእስቲ ኣእትዉ',
  },
  gone: {
    am: 'ይህ መረጃ የለም፣ ወይም የእርስዎ አይደለም።',
    en: 'This information is no longer there, or it is not yours to change.',
    om: 'Odeeffannoon kun hin jiru, yookaan kan kee miti.',
    ti: 'እዚ ሓበሬታ የለን፣ ወይ ናትኩም ኣይኮነን።',
  },
};

/** SQL that is true for what this member may change: leaders have their own, administrators what is for everybody. */
const mayChange = (me: Me) =>
  seesEverybody(me) ? sql`i.owner_id is null` : sql`(i.owner_id is not distinct from ${me.id} and ${leads(me)})`;

/** What the organisation and the leaders above have put there, unless they are blocked. Changes answer with it too. */
async function itemsFor({ db, me, language }: Pick<Call, 'db' | 'me' | 'language'>) {
  const items = await db.rows(sql`
    select i.id, i.kind, words.*, i.phone, i.email, i.url, i.map_url,
      case when i.owner_id is null then 'global' else 'team' end as scope, ${mayChange(me)} as editable
    from info_items i, lateral (
      select t.title, t.subtitle, t.hours from info_item_texts t
      where t.item_id = i.id and t.title <> '' order by ${byLanguage(language)} limit 1) words
    where i.owner_id is null or i.owner_id = ${me.id}
      or i.owner_id in (
        select l.id from members m join members l on l.id = any(m.upline) where m.id = ${me.id} and l.status <> 'blocked')
    order by i.owner_id is not null, i.id`);
  return {
    success: true,
    data: Object.fromEntries(infoKinds.map((kind) => [kind, items.filter((item) => item.kind === kind)])),
    can_edit: leads(me),
    scope: seesEverybody(me) ? 'global' : 'team',
  };
}

get('/v1/info_center/items.php', itemsFor);

post(
  '/v1/info_center/items.php?action=save',
  async (call) => {
    const { db, me, body, language } = call;
    const title = textIn(body, 'title', 200);
    if (!title) throw wrongField('title', refusals.noTitle);
    const values = sql`
      ${oneOfIn(body, 'kind', infoKinds)}, ${textIn(body, 'phone', 50)}, ${textIn(body, 'email', 200)},
      ${linkIn(body, 'url')}, ${linkIn(body, 'map_url')}`;
    const id = idIn(body, 'id');
    const item = await db.row(
      id
        ? sql`update info_items i set (kind, phone, email, url, map_url) = row(${values}) where id = ${id} and ${mayChange(me)}
            returning id`
        : sql`insert into info_items (kind, phone, email, url, map_url, owner_id)
            values (${values}, ${seesEverybody(me) ? null : me.id}) returning id`,
    );
    if (!item) throw new Refusal(404, refusals.gone);
    // Changed are the words that were read, whatever their language.
    await db.rows(sql`
      insert into info_item_texts (item_id, language, title, subtitle, hours)
      select ${item.id}::int, coalesce((
          select t.language from info_item_texts t where t.item_id = ${item.id} and t.title <> ''
          order by ${byLanguage(language)} limit 1), ${language}),
        ${title}, ${textIn(body, 'subtitle', 1000)}, ${textIn(body, 'hours', 200)}
      on conflict (item_id, language) do update set title = excluded.title, subtitle = excluded.subtitle, hours = excluded.hours`);
    return itemsFor(call);
  },
  { may: leads },
);

post(
  '/v1/info_center/items.php?action=delete',
  async (call) => {
    const { db, me, body } = call;
    const gone = await db.row(sql`
      delete from info_items i where id = ${idIn(body, 'id')} and ${mayChange(me)} returning id`);
    if (!gone) throw new Refusal(404, refusals.gone);
    return itemsFor(call);
  },
  { may: leads },
);
