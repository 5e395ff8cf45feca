import type { ComponentChildren } from 'preact';
import { useEffect, useRef, useState } from 'preact/hooks';
import { afterPaint } from '../core/afterPaint';
import type { Loading } from '../core/loading';
import { observer } from '../core/observer';
import { Loaded } from './Loaded';
import css from './LongList.module.css';
import look from './look.module.css';
import { type Added, NewOnItsWay } from './OnItsWay';
import { Spinner } from './Spinner';
import { VirtualRows } from './VirtualRows';

interface Props<Item> {
  of: Pick<Loading, 'busy' | 'error' | 'done'>;
  retry: () => unknown;
  items: readonly Item[];
  /** Each needs a key. */
  row: (item: Item) => ComponentChildren;
  /** Scrolls away above the items. */
  top?: ComponentChildren;
  /** Where members add to it: what is on its way shows above the items. */
  added?: Added;
  /** Stands in place of items where there are none. */
  empty: ComponentChildren;
  /** False while more items are on their way. */
  isWhole: boolean;
  /** Fetches them where they don't come by themselves; runs when the end of what is here comes near. */
  more?: () => unknown;
  /** What the items were chosen by: when it changes, the list begins at its top again. */
  chosenBy: string;
}

/** For `of`, where the top of the list shows at once, and says itself how the loading goes. */
export const there = { busy: false, error: '', done: true };

const isTop = Symbol('top');
const isEnd = Symbol('end');

const MoreToCome = observer(({ of: { busy, error }, more }: Pick<Props<unknown>, 'of' | 'more'>) => {
  const rests = !busy && !error;
  useEffect(() => void (rests && more?.()), [rests]);
  return <Spinner />;
});

/** Almost as many as fill a screen. */
const firstDrawn = 6;

/** A list of thousands that fills the rest of its page: only what is near the screen is drawn. */
export function LongList<Item>({ of, retry, items, row, top, added, empty, isWhole, more, chosenBy }: Props<Item>) {
  const list = useRef<HTMLDivElement>(null);
  useEffect(() => list.current?.scrollTo(0, 0), [chosenBy]);
  // The first ones are drawn first, and the next a moment later.
  const [isDrawn, setDrawn] = useState(false);
  const isLong = items.length > firstDrawn;
  useEffect(() => void (isLong && afterPaint(() => setDrawn(true))), [isLong]);
  const onItsWay = added && (
    <div class={look.above}>
      <NewOnItsWay {...added} there={items as readonly object[]} />
    </div>
  );
  return (
    <div class={css.body}>
      {!of.done && onItsWay}
      <Loaded of={of} retry={retry}>
        <div ref={list} class={css.list}>
          <VirtualRows
            data={isLong && !isDrawn ? [isTop, ...items.slice(0, firstDrawn)] : [isTop, ...items, isEnd]}
            row={(item) =>
              item === isTop ? (
                <div key="top" class={css.top}>
                  {top}
                  {onItsWay}
                </div>
              ) : item === isEnd ? (
                <div key="end" class={css.end}>
                  {!isWhole ? <MoreToCome of={of} more={more} /> : !items.length && empty}
                </div>
              ) : (
                row(item as Item)
              )
            }
          />
        </div>
      </Loaded>
    </div>
  );
}
