import type { Row } from './database';

const plain = (text = '') => text.replace(/&#(\d+);/g, (_, code) => String.fromCharCode(code));

/** What a browser sends of a row's form under `/admin/`, or of the one that removes the row, when nobody has touched it. */
export function fieldsIn(page: string, action: 'save' | 'remove' = 'save'): Row {
  const form = page.split('<main>').at(-1)?.split('<details class="remove">')[action === 'save' ? 0 : 1] ?? '';
  const fields: Row = {};
  for (const [input] of form.matchAll(/<input [^>]*>/g)) {
    const of = (name: string) => plain(new RegExp(` ${name}="([^"]*)"`).exec(input)?.[1]);
    if (!/type="file"/.test(input) && (of('type') !== 'checkbox' || / checked/.test(input)))
      fields[of('name')] = of('value');
  }
  for (const [, name = '', options = ''] of form.matchAll(/<select name="(\w+)".*?>(.*?)<\/select>/gs))
    fields[name] = /value="(\w*)" selected/.exec(options)?.[1] ?? '';
  for (const [, name = '', text] of form.matchAll(/<textarea name="(\w+)".*?>\n(.*?)<\/textarea>/gs))
    fields[name] = plain(text);
  return fields;
}
