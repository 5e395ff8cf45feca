import { useState } from 'preact/hooks';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { block } from '../core/page';
import { Button } from '../ui/Button';
import { Field } from '../ui/Field';
import look from '../ui/look.module.css';
import css from './ContentAccessCard.module.css';
import { ContentAccessCardState } from './ContentAccessCard.state';
import { contentAccessText as text } from './ContentAccessCard.texts';

const RequestDialog = observer(({ state, close }: { state: ContentAccessCardState; close: () => void }) => {
  const [note, setNote] = useState('');
  const { busy, error } = state.sending;
  return (
    <form
      class={look.dialog}
      onSubmit={async (event) => {
        event.preventDefault();
        if (await state.requestContentAccess(note)) close();
      }}
    >
      <h2>{text('ask')}</h2>
      <Field
        label={text('note')}
        lines={3}
        maxLength={1000}
        value={note}
        onText={setNote}
        error={error && `⚠️ ${error}`}
      />
      <div class={look.answers}>
        <Button onClick={close}>{text('cancel')}</Button>
        <Button kind="primary" type="submit" busy={busy}>
          {text('send')}
        </Button>
      </div>
    </form>
  );
});

/** Stands over a leader's own content: the way to the organisation's main content for the whole team. */
export const ContentAccessCard = block(ContentAccessCardState, ({ state }) => {
  if (!state.isShown) return null;
  const { status, masterName, page } = state;
  const ask = () => {
    state.sending.error = '';
    void navigator.dialog(text('ask'), (close) => <RequestDialog state={state} close={close} />);
  };
  return (
    <section class={css.card}>
      <p>{text('own', { a: text(page.props.area), m: masterName || 'Quorvella' })}</p>
      {status === 'requested' ? (
        <p class={css.waiting}>{text('requested')}</p>
      ) : (
        <>
          {(status === 'rejected' || status === 'revoked') && <p class={css.refused}>{text('rejected')}</p>}
          <Button kind="outline" disabled={state.sending.busy} onClick={ask}>
            {text('ask')}
          </Button>
        </>
      )}
    </section>
  );
});
