import { each } from '../../common/fields';
import { leads, seesEverybody } from '../../common/leaders';
import { infoFields, infoKinds, type ListedInfo } from '../../common/library/infoCenter';
import type { Language } from '../../common/words';
import { changesOn } from '../core/changes';
import { idIn, recordIn, wrongField } from '../core/fields';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { assigned, columns, ownColumns, putInto, selected, sql, valuesOf } from '../core/sql';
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

/** These have a text in each language. */
const wordNames = ['title', 'subtitle', 'hours'] as const;
const otherNames = ['kind', 'phone', 'email', 'url', 'map_url'] as const;
/** Those of an item `i` that this member reads. */
const wordsFor = (language: Language) => sql`
  lateral (
    select * from info_item_texts t where t.item_id = i.id and t.title <> '' order by ${byLanguage(language)} limit 1) words`;

/** What the organisation and the leaders above have put there, unless they are blocked. Changes answer with it too. */
async function itemsFor({ db, me, language }: Pick<Call, 'db' | 'me' | 'language'>) {
  const fields = selected<ListedInfo>({
    ...ownColumns('i', ['id', ...otherNames]),
    ...ownColumns('words', wordNames),
    scope: sql`case when i.owner_id is null then 'global' else 'team' end`,
    editable: mayChange(me),
  });
  const items = await db.rows<ListedInfo>(sql`
    select ${fields} from info_items i, ${wordsFor(language)}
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
    const id = idIn(body, 'id');
    // Held first, and read then: a save that has waited for another one sees the words that this has left.
    await db.rows(sql`select from info_items where id = ${id} for update`);
    const before = await db.row(sql`
      select i.*, ${columns([...wordNames, 'language'], 'words')} from info_items i, ${wordsFor(language)}
      where i.id = ${id} and ${mayChange(me)}`);
    if (id && !before) throw new Refusal(404, refusals.gone);
    const item = recordIn(before ? changesOn(before, body, infoFields) : body, infoFields, before);
    if (!item.title) throw wrongField('title', refusals.noTitle);
    const others = each(otherNames, (name) => item[name]);
    const owner = { owner_id: seesEverybody(me) ? null : me.id };
    const saved = await db.row(putInto('info_items', before?.id, {}, others, owner));
    // Changed are the words that were read, whatever their language.
    await db.rows(sql`
      insert into info_item_texts (item_id, language, ${columns(wordNames)})
      values (${saved?.id}, ${before?.language ?? language}, ${valuesOf(item, wordNames)})
      on conflict (item_id, language) do update set ${assigned(item, wordNames)}`);
    return { ...(await itemsFor(call)), added: saved?.id };
  },
  { may: leads, makes: { id: ({ added }) => added } },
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
