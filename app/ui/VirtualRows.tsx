import type { ComponentChildren, RefObject } from 'preact';
import { useMemo, useRef } from 'preact/hooks';
import { Virtualizer, type VirtualizerHandle, type VirtualizerProps } from 'virtua';

/** So many pixels of rows lie ready above and below the screen. */
const ready = 800;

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
  const near = useMemo((): number[] => [], [data]);
  const follow = (offset: number) => {
    const { findItemIndex, viewportSize = 0 } = handle.current ?? {};
    if (findItemIndex) {
      const [first, last] = [findItemIndex(offset - ready), findItemIndex(offset + viewportSize + ready)];
      near.splice(0, near.length, ...Array.from({ length: last - first + 1 }, (_, place) => first + place));
    }
    onScroll?.(offset);
  };
  const drawn = new Map<Item, ComponentChildren>();
  return (
    <Virtualizer ref={handle} data={data} keepMounted={near} bufferSize={ready} onScroll={follow} {...more}>
      {(item, place) => {
        if (!drawn.has(item)) drawn.set(item, row(item, place));
        return drawn.get(item) as never;
      }}
    </Virtualizer>
  );
}
