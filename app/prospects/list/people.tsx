import { VList } from 'virtua';
import ChevronRight from '~icons/ic/round-chevron-right';
import { Avatar } from '../../core/Avatar';
import look from '../../core/look.module.css';
import { navigator } from '../../core/navigator';
import { listText } from './ProspectsScreen.texts';
import css from './sheets.module.css';

interface Person {
  id: number | undefined;
  name: string;
  line: string;
}

const rowHeight = 64;

/** A list of people to choose one from; resolves to the id. */
export const showPeople = (title: string, people: Person[], subtitle?: string): Promise<number | undefined> =>
  navigator.sheet<number>(title, (close) => (
    <div class={css.sheet}>
      <h2>{title}</h2>
      {subtitle && <p class={look.soft}>{subtitle}</p>}
      <VList class={css.rows} style={{ height: `min(70dvh, ${people.length * rowHeight}px)` }} data={people}>
        {({ id, name, line }) => (
          <button key={id} type="button" style={{ height: rowHeight }} onClick={() => close(id)}>
            <Avatar name={name} size={40} />
            <span class={look.grow}>
              <b class={look.oneLine}>{name || listText('no_name')}</b>
              <small class={look.oneLine}>{line}</small>
            </span>
            <ChevronRight />
          </button>
        )}
      </VList>
    </div>
  ));
