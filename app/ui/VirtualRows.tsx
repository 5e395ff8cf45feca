import type { ComponentChildren, RefObject } from 'preact';
import { useMemo, useRef } from 'preact/hooks';
import { Virtualizer, type VirtualizerHandle, type VirtualizerProps } from 'virtua';

/** So many pixels of rows lie ready above and below the screen. */
const ready = 400;
/**
 * Where the list moves to, rows are drawn up to `ahead` pixels as soon as fewer than `left` are. Many at once cost a
 * cheap phone half as much as the same one by one.
 */
const left = 600;
const ahead = 1900;

interface Props<Item> extends Omit<VirtualizerProps<Item>, 'children' | 'data' | 'keepMounted' | 'bufferSize'> {
  data: readonly Item[];
  /** Each row needs a key. */
  row: (item: Item, place: number) => ComponentChildren;
  list?: RefObject<VirtualizerHandle | null>;
}

/**
 * Of many rows those near the screen, in an element that scrolls. Each is drawn once, and stays until it is far away:
 * cheap phones have no time for more while a finger moves the list.
 */
export function VirtualRows<Item>({ data, row, list, onScroll, ...more }: Props<Item>) {
  const own = useRef<VirtualizerHandle>(null);
  const handle = list ?? own;
  const near = useMemo(() => ({ from: Infinity, to: -Infinity, places: [] as number[] }), [data]);
  const lastOffset = useRef(0);
  const follow = (offset: number) => {
    const { findItemIndex, viewportSize = 0 } = handle.current ?? {};
    const end = offset + viewportSize;
    const isDown = offset > lastOffset.current;
    lastOffset.current = offset;
    if (findItemIndex && (isDown ? near.to - end : offset - near.from) < left) {
      near.from = offset - (isDown ? ready : ahead);
      near.to = end + (isDown ? ahead : ready);
      const [first, last] = [findItemIndex(near.from), findItemIndex(near.to)];
      near.places.length = 0; // the same array: the list below looks into it
      for (let place = first; place <= last; place++) near.places.push(place);
    }
    onScroll?.(offset);
  };
  const drawn = new Map<Item, ComponentChildren>();
  return (
    <Virtualizer ref={handle} data={data} keepMounted={near.places} bufferSize={ready} onScroll={follow} {...more}>
      {(item, place) => {
        if (!drawn.has(item)) drawn.set(item, row(item, place));
        return drawn.get(item) as never;
      }}
    </Virtualizer>
  );
}
