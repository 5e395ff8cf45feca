import { computed } from 'mobx';
import type { Json } from '../../common/json';
import * as shared from '../../common/sharedWords';
import { textOf } from '../core/language';
import { observer } from '../core/observer';
import { unanswered } from '../core/saves';
import look from './look.module.css';

/** What the phone still has to send, read once for all rows of a list. */
const left = computed(() =>
  unanswered.left.flatMap(({ path, text, refused }) => (refused ? [] : [{ path, fields: JSON.parse(text) as Json }])),
);
/** `path` is the call's, or a part that several have. */
const leftAt = (path: string) => left.get().flatMap((save) => (save.path.includes(path) ? [save.fields] : []));

const Mark = () => (
  <i class={look.state} style={{ fontStyle: 'normal' }}>
    ⏳ {textOf(shared.sending)}
  </i>
);

/** In a row: what the member has changed about this record is on its way. */
export const OnItsWay = observer(({ path, id }: { path: string; id: number | undefined }) =>
  leftAt(path).some((fields) => fields.id === id) ? <Mark /> : null,
);

/** Above a list: what the member has added to it and is on its way, by the field that names it. */
export const NewOnItsWay = observer(({ path, name }: { path: string; name: string }) => (
  <>
    {leftAt(path).map((fields) => (
      <article key={fields.client_id} class={look.listed}>
        <p class={look.row}>
          <b class={look.grow}>{fields[name]}</b>
          <Mark />
        </p>
      </article>
    ))}
  </>
));
