import type { ComponentChildren } from 'preact';
import CloudOff from '~icons/ic/round-cloud-off';
import * as shared from '../../common/sharedWords';
import { textOf } from '../core/language';
import type { Loading } from '../core/loading';
import { observer } from '../core/observer';
import { Button } from './Button';
import { ErrorNote } from './ErrorNote';
import { FailureText } from './FailureText';
import css from './Loaded.module.css';
import { Spinner } from './Spinner';

export const retry = shared.tryAgain;

interface Props {
  of: Pick<Loading, 'busy' | 'error' | 'done'>;
  retry: () => unknown;
  /** Shown in place of the children when the server answered with nothing. */
  empty?: ComponentChildren;
  isEmpty?: boolean;
  children: ComponentChildren;
}

/** Data that are read from the server: a spinner, a failure with a retry, "nothing yet", or the data. */
export const Loaded = observer(({ of, retry: again, empty, isEmpty, children }: Props) => {
  const button = (
    <Button kind={of.done ? 'link' : 'quiet'} busy={of.busy} onClick={() => void again()}>
      {textOf(retry)}
    </Button>
  );
  const failure = of.done ? (
    <ErrorNote class={css.note} end={button}>
      {of.error}
    </ErrorNote>
  ) : (
    of.error && (
      <div class={css.failed} role="alert">
        <CloudOff />
        <FailureText>{of.error}</FailureText>
        {button}
      </div>
    )
  );
  if (!of.done)
    return (
      failure || (
        <div class={css.waiting}>
          <Spinner />
        </div>
      )
    );
  return (
    <>
      {failure}
      {isEmpty ? empty : children}
    </>
  );
});

interface EmptyProps {
  icon: ComponentChildren;
  title: string;
  text?: string;
  children?: ComponentChildren;
}

/** "Nothing yet", with what to do about it. */
export const Empty = ({ icon, title, text, children }: EmptyProps) => (
  <div class={css.empty}>
    {icon}
    <b>{title}</b>
    {text && <small>{text}</small>}
    {children}
  </div>
);
