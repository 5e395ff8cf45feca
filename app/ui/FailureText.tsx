import { textOf } from '../core/language';
import { networkFailureIn } from '../core/networkFailures';
import css from './FailureText.module.css';
import look from './look.module.css';

/** Why something failed. Where it was the network, a tap says what may help. */
export const FailureText = ({ children: message }: { children: string }) => {
  const failure = networkFailureIn(message);
  if (!failure) return <span class={look.grow}>{message}</span>;
  return (
    <details class={css.failure}>
      <summary>{textOf(failure.said)}</summary>
      <p>{textOf(failure.advice)}</p>
    </details>
  );
};
