import type { Json } from '../../common/json';
import * as shared from '../../common/sharedWords';
import { textOf } from '../core/language';
import { observer } from '../core/observer';
import { leftAt } from './leftToSend';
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
export const OnItsWay = observer(({ path, about }: Props) => (leftAt(path, about).length ? <Mark /> : null));

interface NewProps extends Props {
  text: (fields: Json) => string;
  /** The texts that the list shows already: it has arrived, and only the answer was lost. */
  there?: readonly string[];
}
/** Above a list: what the member has added to it and is on its way. */
export const NewOnItsWay = observer(({ path, about, text, there = [] }: NewProps) => (
  <>
    {leftAt(path, about).map(
      (fields) =>
        there.includes(text(fields)) || (
          <article key={fields.client_id} class={look.listed}>
            <p class={look.row}>
              <b class={`${look.grow} ${look.lines}`}>{text(fields)}</b>
              <Mark />
            </p>
          </article>
        ),
    )}
  </>
));
