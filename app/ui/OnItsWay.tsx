import type { ComponentChildren } from 'preact';
import { type Json, toText } from '../../common/json';
import * as shared from '../../common/sharedWords';
import { textOf } from '../core/language';
import { observer } from '../core/observer';
import { unsentTo } from '../core/unsent';
import look from './look.module.css';

interface Props {
  path: string;
  about?: Json;
}

/** As in a chat: words would take the room of what the row says. */
const Mark = () => (
  <i role="img" aria-label={textOf(shared.sending)} style={{ fontStyle: 'normal' }}>
    ⏳
  </i>
);

/** In a row: what the member has changed about this record is on its way. */
export const OnItsWay = observer(({ path, about }: Props) => (unsentTo(path, about).length ? <Mark /> : null));

export interface Added extends Props {
  /** What it is called, and in further lines what else tells it apart; empty for what is not shown. Most have a title. */
  text?: (fields: Json) => string;
}
interface NewProps extends Added {
  /** What the list shows already: a new one may have arrived, and only the answer was lost. */
  there?: readonly object[];
  /** Says that there is nothing yet. */
  nothing?: ComponentChildren;
}
/** Above a list, also while that can't be read: what the member has added to it and is on its way. */
export const NewOnItsWay = observer((props: NewProps) => {
  const { path, about, text = ({ title }) => toText(title), there = [], nothing } = props;
  const saves = unsentTo(path, about);
  const known = new Set(saves.length ? there.map(text) : []).add('');
  // What was put right before it has arrived is the same one.
  const texts = new Map(saves.map((fields) => [fields.client_id, text(fields)]));
  const shown = [...texts].filter(([, said]) => !known.has(said));
  if (!shown.length) return <>{nothing}</>;
  return (
    <section class={look.column}>
      {shown.map(([id, said]) => {
        const [name, ...more] = said.split('\n');
        return (
          <article key={id} class={`${look.card} ${look.row}`}>
            <div class={look.grow}>
              <b class={look.lines}>{name}</b>
              {more.length > 0 && <small class={`${look.soft} ${look.lines}`}>{more.join(' ')}</small>}
            </div>
            <Mark />
          </article>
        );
      })}
    </section>
  );
});
