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

const Mark = () => (
  <i class={look.state} style={{ fontStyle: 'normal', justifySelf: 'start' }}>
    ⏳ {textOf(shared.sending)}
  </i>
);

/** In a row: what the member has changed about this record is on its way. */
export const OnItsWay = observer(({ path, about }: Props) => (leftAt(path, about).length ? <Mark /> : null));

/** Above a list: what the member has added to it and is on its way. */
export const NewOnItsWay = observer(({ path, about, text }: Props & { text: (fields: Json) => string }) => (
  <>
    {leftAt(path, about).map((fields) => (
      <article key={fields.client_id} class={look.listed}>
        <p class={look.row}>
          <b class={`${look.grow} ${look.lines}`}>{text(fields)}</b>
          <Mark />
        </p>
      </article>
    ))}
  </>
));
