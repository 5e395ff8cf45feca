import { type ComponentChildren, options, type RefCallback, type RefObject, type VNode } from 'preact';
import { useImperativeHandle, useLayoutEffect, useMemo, useRef, useState } from 'preact/hooks';
import {
  ACTION_ITEMS_LENGTH_CHANGE,
  ACTION_START_OFFSET_CHANGE,
  createContainerDriver,
  createListLayout,
  createVirtualStore,
  getScrollSize,
  UPDATE_SCROLL_EVENT,
  UPDATE_SIZE_EVENT,
  UPDATE_VIRTUAL_STATE,
} from 'virtua/unstable_core';
import css from './VirtualRows.module.css';

/** So many pixels of rows lie ready above and below the screen. */
const ready = 400;
/**
 * Where the list moves to, rows are drawn up to `ahead` pixels as soon as fewer than `left` are. Many at once cost a
 * cheap phone half as much as the same one by one.
 */
const left = 600;
const ahead = 1900;
/** A list that moves far by itself has drawn all rows on its way. Of those that it has passed only so many stay. */
const most = 2 * ahead;
/** By so many rows the list may move when others come or go above the screen: it follows them. */
const farthest = 20;
/** A list that begins with so few rows draws them all, before it knows its own height. */
const few = 13;

export interface RowsHandle {
  scrollToIndex: ReturnType<typeof createContainerDriver>['$scroll'];
  readonly scrollSize: number;
}

interface Props<Item> {
  data: readonly Item[];
  /** Each row needs a key. */
  row: (item: Item, place: number) => ComponentChildren;
  list?: RefObject<RowsHandle | null>;
  /** What is new stands in front, and the rows in view stay where they are. */
  shift?: boolean;
  /** The height of what stands above the rows. */
  startMargin?: number;
  onScroll?: (offset: number) => void;
  onResize?: () => void;
}

/**
 * The library's knowledge of heights and places, and which rows are drawn. These parts of it may change with any
 * version, so package.json names one.
 */
function begin(length: number) {
  const layout = createListLayout(length);
  const store = createVirtualStore(layout);
  const driver = createContainerDriver(store, layout, false);
  const refs: RefCallback<HTMLElement>[] = [];
  return {
    layout,
    store,
    driver,
    refs,
    length,
    first: 0,
    last: length > few ? -1 : length - 1,
    version: 0,
    busy: false,
    data: undefined as readonly unknown[] | undefined,
    /** So many pixels the list has to follow its rows. */
    step: 0,
    /** Of the rows from first to last. */
    keys: [] as unknown[],
  };
}

const keyOf = (content: ComponentChildren) => (content as VNode).key;

/** What a change leads to is on the page when this returns, and not a moment later. */
function atOnce(change: () => void) {
  const before = options.debounceRendering;
  let draw: (() => void) | undefined;
  options.debounceRendering = (work) => (draw = work);
  change();
  options.debounceRendering = before;
  draw?.();
}

/**
 * Of many rows those near the screen, in an element that scrolls. Each is drawn once, and stays until it is far away:
 * cheap phones have no time for more while a finger moves the list. The rows stand below each other by themselves; only
 * the space above them is set.
 */
export function VirtualRows<Item>({ data, row, list, shift, startMargin = 0, onScroll, onResize }: Props<Item>) {
  const box = useRef<HTMLDivElement>(null);
  const [now] = useState(() => begin(data.length));
  const [, draw] = useState({});
  const told = useRef({ onScroll, onResize });
  told.current = { onScroll, onResize };
  const { layout, store, driver, refs } = now;

  const heightOf = (from: number, to: number) => layout.$getItemOffset(to + 1) - layout.$getItemOffset(from);
  /** Whether other rows are needed than those that are drawn. */
  const follow = (): boolean => {
    const isMoving = store.$isScrolling();
    const [first, last] = store.$getRange(isMoving ? left : ready);
    const spare = heightOf(now.first, now.last) - heightOf(first, last);
    if (first >= now.first && last <= now.last && spare < most) return false;
    [now.first, now.last] = [first, last];
    if (isMoving && last >= 0) {
      const [from, to] = store.$getRange(ahead - ready);
      now.first = layout.$findIndex(layout.$getItemOffset(from) - ready);
      now.last = layout.$findIndex(layout.$getItemOffset(to) + ready);
    }
    return true;
  };
  const place = () => {
    const { style } = box.current as HTMLDivElement;
    const top = now.last < 0 ? 0 : store.$getItemOffset(now.first);
    const places = { height: store.$getTotalSize(), paddingTop: Math.max(top, 0), top: Math.min(top, 0) };
    for (const [name, pixels] of Object.entries(places) as [keyof typeof places, number][])
      if (style[name] !== `${pixels}px`) style[name] = `${pixels}px`;
    if (now.step) (box.current?.parentElement as HTMLElement).scrollTop += now.step;
    now.step = 0;
    const version = store.$getStateVersion();
    if (now.version === version) return;
    now.version = version;
    driver.$effect();
  };

  /** By how many pixels the rows in view have moved, when others have come or gone above them. */
  const moved = (): number => {
    const top = store.$getScrollOffset() - store.$getStartSpacerSize();
    const seen = layout.$findIndex(top);
    // Two of them, as one may have moved by itself.
    const keys = now.keys.slice(seen - now.first, seen - now.first + 2);
    if (top <= 0 || seen < now.first || keys.length < 2) return 0;
    const areAt = (place: number) =>
      keys.every((key, next) => place + next in data && keyOf(row(data[place + next] as Item, place + next)) === key);
    for (let step = 0; step <= farthest; step++)
      for (const place of [seen + step, seen - step])
        if (areAt(place)) return layout.$getItemOffset(place) - layout.$getItemOffset(seen);
    return 0;
  };

  if (!shift && now.data !== data) now.step += moved();
  now.data = data;
  now.busy = true; // what changes here is drawn below
  store.$update(ACTION_ITEMS_LENGTH_CHANGE, data.length, shift);
  store.$update(ACTION_START_OFFSET_CHANGE, startMargin);
  now.busy = false;
  useMemo(() => {
    const grown = shift ? data.length - now.length : 0;
    now.length = data.length;
    now.first = Math.min(Math.max(now.first + grown, 0), data.length);
    now.last = Math.min(now.last + grown, data.length - 1);
    if (store.$getViewportSize()) follow();
  }, [data]);

  useLayoutEffect(place);
  useLayoutEffect(() => {
    store.$subscribe(UPDATE_VIRTUAL_STATE, (isUrgent?: boolean) => {
      if (now.busy) return;
      if (!follow()) place();
      else if (isUrgent) atOnce(() => draw({}));
      else draw({});
    });
    store.$subscribe(UPDATE_SCROLL_EVENT, () => told.current.onScroll?.(store.$getScrollOffset()));
    store.$subscribe(UPDATE_SIZE_EVENT, () => told.current.onResize?.());
    driver.$observe(box.current);
    return () => {
      store.$dispose();
      driver.$dispose();
    };
  }, []);
  useImperativeHandle(
    list,
    () => ({
      scrollToIndex: driver.$scroll,
      get scrollSize() {
        return getScrollSize(store);
      },
    }),
    [],
  );

  const drawn = useMemo(() => new Map<number, VNode>(), [data, row]);
  const rows: VNode[] = [];
  for (let at = now.first; at <= now.last && at < data.length; at++) {
    if (!drawn.has(at)) {
      const content = row(data[at] as Item, at);
      refs[at] ??= (element) => element && driver.$observeItem(element, at);
      drawn.set(
        at,
        <div key={keyOf(content)} ref={refs[at]}>
          {content}
        </div>,
      );
    }
    rows.push(drawn.get(at) as VNode);
  }
  now.keys = rows.map(keyOf);
  for (const at of drawn.keys()) if (at < now.first || at > now.last) drawn.delete(at);
  return (
    <div ref={box} class={css.rows}>
      {rows}
    </div>
  );
}
