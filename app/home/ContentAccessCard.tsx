import { block } from '../core/page';
import { Button } from '../ui/Button';
import css from './ContentAccessCard.module.css';
import { ContentAccessCardState } from './ContentAccessCard.state';
import { contentAccessText as text } from './ContentAccessCard.texts';

/** Stands over a leader's own content: the way to the organisation's main content for the whole team. */
export const ContentAccessCard = block(ContentAccessCardState, ({ state }) => {
  if (!state.isShown) return null;
  const { status, masterName, page } = state;
  return (
    <section class={css.card}>
      <p>{text('own', { a: text(page.props.area), m: masterName || 'Quorvella' })}</p>
      {status === 'requested' ? (
        <p class={css.waiting}>{text('requested')}</p>
      ) : (
        <>
          {(status === 'rejected' || status === 'revoked') && <p class={css.refused}>{text('rejected')}</p>}
          <Button kind="outline" onClick={() => void state.askForContent()}>
            {text('ask')}
          </Button>
        </>
      )}
    </section>
  );
});
