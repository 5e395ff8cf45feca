import ChevronRight from '~icons/ic/round-chevron-right';
import { navigator } from '../../core/navigator';
import { Avatar } from '../../ui/Avatar';
import look from '../../ui/look.module.css';
import css from '../../ui/rows.module.css';
import { VirtualRows } from '../../ui/VirtualRows';
import type { ProspectRecord } from '../prospects';
import { listText } from './ProspectsScreen.texts';

/** In rem, as it grows with its text. */
const rowHeight = 4;

/** A list of people to choose one from; `about` says why each stands in it. */
export const showPeople = (
  title: string,
  people: ProspectRecord[],
  about: (record: ProspectRecord) => string | undefined,
  subtitle?: string,
): Promise<ProspectRecord | undefined> =>
  navigator.sheet<ProspectRecord>(title, (close) => (
    <div class={css.sheet}>
      <h2>{title}</h2>
      {subtitle && <p class={look.soft}>{subtitle}</p>}
      <div class={`${css.rows} ${css.long}`} style={{ height: `min(70dvh, ${people.length * rowHeight}rem)` }}>
        <VirtualRows
          data={people}
          row={(record) => (
            <button
              key={record.id}
              type="button"
              style={{ minHeight: `${rowHeight}rem` }}
              onClick={() => close(record)}
            >
              <Avatar name={record.fullName} size={40} />
              <span class={look.grow}>
                <b class={look.oneLine}>{record.fullName || listText('no_name')}</b>
                <small>{[record.phone, about(record)].filter(Boolean).join(' · ')}</small>
              </span>
              <ChevronRight />
            </button>
          )}
        />
      </div>
    </div>
  ));
