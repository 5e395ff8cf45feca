import type { ComponentChildren } from 'preact';
import { useEffect, useRef, useState } from 'preact/hooks';
import css from './PullToRefresh.module.css';
import { followPull } from './pulling';
import { Spinner } from './Spinner';

/** So far the finger pulls before letting go refreshes. */
const enough = 144;

interface Props {
  /** The spinner turns until this is done. */
  refresh: () => Promise<unknown>;
  children: ComponentChildren;
}

/** Stands around something that scrolls: pulled down at its top, it refreshes. */
export function PullToRefresh({ refresh, children }: Props) {
  const element = useRef<HTMLDivElement>(null);
  const [pulled, setPulled] = useState(false);
  const [busy, setBusy] = useState(false);
  const run = useRef(refresh);
  run.current = refresh;

  useEffect(() => {
    const host = element.current as HTMLDivElement;
    const show = (distance: number) => {
      setPulled(distance > 0);
      host.style.setProperty('--pulled', String(Math.min(1, distance / enough)));
    };
    followPull(host, {
      pull: show,
      letGo(distance) {
        show(0);
        if (distance < enough) return;
        setBusy(true);
        void run.current().finally(() => setBusy(false));
      },
    });
  }, []);

  return (
    <div ref={element} class={css.host}>
      {children}
      {(pulled || busy) && (
        <div class={busy ? css.busy : css.sign}>
          <Spinner size={24} />
        </div>
      )}
    </div>
  );
}
