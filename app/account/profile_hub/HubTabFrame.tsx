import type { ComponentChildren } from 'preact';
import { Button } from '../../ui/Button';
import css from './HubTabFrame.module.css';

interface Props {
  /** The one thing to do here, always at hand: it floats over the lower right corner. */
  add?: { label: string; run: () => unknown };
  /** Stays below the content. */
  foot?: ComponentChildren;
  children: ComponentChildren;
}

/** A tab of the profile hub: it scrolls together with the hub's header. */
export const HubTabFrame = ({ add, foot, children }: Props) => (
  <>
    <div class={css.content}>{children}</div>
    {add && (
      <Button kind="primary" class={css.add} onClick={() => void add.run()}>
        {add.label}
      </Button>
    )}
    {foot && <footer class={css.foot}>{foot}</footer>}
  </>
);
