/*
 * Counts a member's prospects by status and shows the figures in a sheet, with the share of those
 * who joined in a ring. Everything is worked out once, when the sheet is asked for, so an open
 * sheet keeps its figures even if the list changes.
 */
import { formatThousands } from '../../../common/money';
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';
import { navigator } from '../../core/navigator';
import { FigureTiles } from '../../ui/FigureTiles';
import look from '../../ui/look.module.css';
import type { ListStatus, ProspectRecord } from '../prospects';
import css from './FiguresSheet.module.css';

const text = textTable({
  title: { am: '📊 ፕሮስፔክቶች', en: '📊 Prospects', om: '📊 Prospec\u00adtoota', ti: '📊 ፕሮስፔክታት' },
  sub: {
    am: 'የራስዎ ዝርዝር በአጭሩ',
    en: 'Your own list at a glance',
    om: 'Tarree mataa keetii gabaabinaan',
    ti: 'ናይ ገዛእ ርእስኹም ዝርዝር ብሓጺሩ',
  },
  rate: { am: 'ተቀላቀሉ', en: 'Joined', om: 'Itti makaman', ti: 'ተጸንበሩ' },
  total: shared.total,
  new: shared.new,
  contacted: { am: 'የተገናኙ', en: 'Contacted', om: 'Quunnamaman', ti: 'ዝተራኸቡ' },
  converted: { am: 'የተቀላቀሉ', en: 'Converted', om: 'Makaman', ti: 'ዝተጸንበሩ' },
});

/** How many of a hundred have registered or joined. */
function conversionRate(records: readonly ProspectRecord[]): number {
  const converted = records.filter(({ status }) => ['converted', 'registered'].includes(status)).length;
  // For an empty list the length, 0, is itself the result, which avoids 0 / 0 and a "NaN%". With 3
  // of 8 it is 37.5, rounded to 38.
  return records.length && Math.round((converted / records.length) * 100);
}

export function showFigures(records: readonly ProspectRecord[]): Promise<void> {
  // A record with a status that no tile asks for counts in the total alone, so the other tiles
  // need not add up to it.
  const count = (...statuses: ListStatus[]) => records.filter(({ status }) => statuses.includes(status)).length;
  const tiles = [
    { key: 'total', value: records.length, colour: '#93c5fd' },
    { key: 'new', value: count('new'), colour: '#93c5fd' },
    { key: 'contacted', value: count('called', 'no_answer'), colour: '#fcd34d' },
    { key: 'converted', value: count('converted', 'registered'), colour: '#4ade80' },
  ] as const;
  // Stays between 0 and 100; the ring gets it as a part of one, 38 as 0.38.
  const rate = conversionRate(records);
  return navigator.sheet(text('title'), () => (
    <div class={look.dialog}>
      <header class={look.row}>
        <div class={look.grow}>
          <h2>{text('title')}</h2>
          <p class={look.soft}>{text('sub')}</p>
        </div>
        <div class={`${look.ring} ${css.rate}`} style={{ '--part': rate / 100 }}>
          <b>{rate}%</b>
          <small>{text('rate')}</small>
        </div>
      </header>
      <FigureTiles
        tiles={tiles.map(({ key, value, colour }) => ({ label: text(key), value: formatThousands(value), colour }))}
      />
    </div>
  ));
}
