/*
 * Sets up the admin table of the agreements, one entry for each kind, with the wording of each
 * language in rows of agreement_texts.
 */
import { agreementNames, agreementsTitle } from '../../common/account/agreements';
import * as shared from '../../common/sharedWords';
import { adminTable } from '../admin/tables';
import { words as common } from '../admin/words';
import { wrongField } from '../core/fields';
import { sql } from '../core/sql';

const words = {
  kind: shared.type,
  text: { am: 'ጽሑፍ', en: 'Text', om: 'Barreeffama', ti: 'ጽሑፍ' },
  languages: common.languages,
};
const isThere = {
  am: 'ይህ አስቀድሞ አለ። ያለውን ያስተካክሉ።',
  en: 'There is one already. Edit that.',
  om: 'Kun duraan jira. Isa jiru sirreessi.',
  ti: 'እዚ ድሮ ኣሎ። ነቲ ዘሎ ኣዐርዩ።',
};

/** Newcomers confirm that they have read these; without any, they are not asked. */
adminTable('agreements', {
  title: agreementsTitle,
  fields: {
    kind: { label: words.kind, type: 'choice', choices: agreementNames, required: true },
    content: { label: words.text, type: 'long', required: true, eachLanguage: true },
  },
  texts: { table: 'agreement_texts', of: 'agreement_id' },
  columns: { kind: true, langs: words.languages },
  // Only languages whose text is not empty are listed, so a gap shows; langs is null when nothing
  // is written yet. Descending order puts true first, hence the terms on top.
  rows: () => sql`
    select a.*, (
      select string_agg(language, ' · ' order by language) from agreement_texts
      where agreement_id = a.id and content <> '') as langs
    from agreements a order by kind = 'terms' desc, kind`,
  async check({ db }, id, { kind }) {
    // The entry's own id is left out, or saving it again under the same kind would be refused.
    if (await db.row(sql`select from agreements where kind = ${kind} and id <> ${id}`))
      throw wrongField('kind', isThere);
  },
});
