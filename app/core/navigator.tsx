import { makeAutoObservable, observableRef } from 'mobx';
import type { ComponentChildren } from 'preact';
import { useEffect, useLayoutEffect, useRef } from 'preact/hooks';
import { pause } from '../platform/pause';
import { followPull } from '../ui/pulling';
import { progress } from '../ui/Spinner';
import { afterPaint } from './afterPaint';
import { ErrorBoundary } from './ErrorBoundary';
import { loadPart, tellNotArrived } from './loadPart';
import css from './navigator.module.css';
import { observer } from './observer';
import { Page, PageAround, type PageView } from './page';
import { stage } from './saves';
import type { AnswerOf, PropsOf, ScreenName } from './screens';

/** How a layer lies on the screen: a whole page, a box in the middle, a sheet from below, a drawer from the left. */
type Kind = 'page' | 'dialog' | 'sheet' | 'drawer';

interface Layer {
  key: number;
  kind: Kind;
  name: string;
  /** Also for dialogs: they can take a step back themselves, or refuse to go. */
  page: Page<any, any>;
  draw: () => ComponentChildren;
  resolve: (answer: any) => void;
  /** What had the focus when another layer came to lie over this one. */
  opener?: HTMLElement | null | undefined;
}

export type Args<Name extends ScreenName> =
  object extends PropsOf<Name> ? [props?: PropsOf<Name>] : [props: PropsOf<Name>];
type LoadScreen = (name: string, props: object) => Promise<PageView<any, any>>;
type Watcher = (event: 'push' | 'pop', name: string) => void;

/** A page that is being fetched, or has just opened. */
interface Opening {
  props: object;
  /** Which of the member's taps has asked for it last. */
  tap: number;
  isThere: boolean;
  answer: Promise<any>;
}
/** These come by themselves: nothing that is tapped meanwhile calls them off. */
const unasked: ReadonlySet<ScreenName> = new Set(['calls/CallScreen', 'account/LoginPage']);
const areAlike = (one: object, other: object) =>
  Object.keys({ ...one, ...other }).every((key) => one[key as never] === other[key as never]);

/** A page opened by its route's name is known by that, any other by its screen. */
const routeOf = (layer: Layer): string => layer.page.props.route ?? layer.name;

const depthNow = (): number => history.state?.depth ?? 1;

/**
 * The stack of pages and dialogs. The browser's history follows it, with one entry for each layer, so the phone's back
 * button, Escape, the browser's back and a page's own arrow all do the same.
 */
class Navigator {
  layers: Layer[] = [];
  /** How many pages are being fetched: slow phones see a bar meanwhile. */
  opening = 0;
  private loadScreen: LoadScreen = () => Promise.reject(new Error('The navigator was not started'));
  private keys = 0;
  /** How many entries the browser's history has for layers. More than the layers while some lie ahead, after a step back. */
  private entries = 1;
  /**
   * Browsers skip all earlier entries of a page that makes one between a press of the phone's back button and the next
   * tap: the button would then leave the app. So until that tap layers use what lies ahead, or have no entry yet.
   */
  private isAfterBack = false;
  /** The browser is on its way through its history. */
  private isMoving = false;
  /** Looks whether it has arrived: Chromium doesn't tell when a new window opens in the same moment. */
  private lookout: ReturnType<typeof setInterval> | undefined;
  /** Counts how often the stack was reset: pages that were asked for before that no longer open. */
  private resets = 0;
  private readonly underWay = new Map<string, Opening>();
  private taps = 0;
  /** What the member has asked for last; nothing after a step back, or when a tap has opened a menu instead. */
  private wanted: Opening | undefined;
  private readonly watchers: Watcher[] = [];

  constructor() {
    makeAutoObservable<
      this,
      | 'loadScreen'
      | 'keys'
      | 'entries'
      | 'isAfterBack'
      | 'isMoving'
      | 'lookout'
      | 'resets'
      | 'underWay'
      | 'taps'
      | 'wanted'
      | 'watchers'
    >(
      this,
      {
        layers: observableRef,
        loadScreen: false,
        keys: false,
        entries: false,
        isAfterBack: false,
        isMoving: false,
        lookout: false,
        resets: false,
        underWay: false,
        taps: false,
        wanted: false,
        watchers: false,
      },
      { autoBind: true },
    );
  }

  /**
   * Called once at the start, with what fetches a screen's view by its name. After a reload the history still has the
   * old pages' entries: go back before them.
   */
  async listen(loadScreen: LoadScreen): Promise<void> {
    this.loadScreen = loadScreen;
    new MutationObserver(followPage).observe(document.body, { childList: true, characterData: true, subtree: true });
    addEventListener('popstate', () => this.onPopState());
    // Back from another site, which lies ahead now in place of what did before.
    window.addEventListener('pageshow', ({ persisted }) => {
      if (persisted) this.entries = Math.max(1, depthNow());
    });
    // A step that a form takes comes after the tap.
    for (const event of ['click', 'submit']) addEventListener(event, () => this.holdFirst());
    const tapped = () => {
      this.taps++;
      this.isAfterBack = false;
      if (this.entries < this.layers.length) this.follow();
    };
    addEventListener('click', tapped, true); // before what it does
    const depth = depthNow();
    if (depth > 1) {
      const arrived = new Promise<true>((resolve) => {
        addEventListener('popstate', () => resolve(true), { once: true });
      });
      this.follow();
      // A browser that was closed and restored may have forgotten the older entries: then no `popstate` comes.
      if (await Promise.race([arrived, pause(1000)])) {
        this.entries = depth;
        this.isAfterBack = true;
      }
      this.isMoving = false;
    }
    history.replaceState({ depth: 1 }, '');
  }

  /** Sees every page that opens on top, also those that are there already, and every return to the page below. */
  watch(watcher: Watcher) {
    this.watchers.push(watcher);
    for (const layer of this.layers.slice(1)) if (layer.kind === 'page') watcher('push', routeOf(layer));
  }

  get top(): Layer | undefined {
    return this.layers.findLast((layer) => layer.kind === 'page');
  }

  /**
   * The first page has nothing below it in the history, and one that was opened by a link may have steps of its own: an
   * entry before it lets the phone's back button ask it, too. Browsers heed only those that come with a tap.
   */
  private holdFirst() {
    const [first, ...others] = this.layers;
    if (this.isMoving || others.length || !first?.page.beforeBack || !first.page.hasStepBack()) return;
    if (!history.state?.isHeld) this.enter(1);
  }
  private enter(depth: number) {
    history.replaceState({ ...history.state, depth: depth - 1 }, '');
    history.pushState({ depth, isHeld: depth === 1 }, '');
    this.entries = depth;
  }

  /** Leads the browser to the entry of the topmost layer that has one. */
  private follow() {
    if (this.isMoving) return;
    const { entry } = this;
    const steps = entry - depthNow();
    this.isMoving = steps !== 0;
    if (steps) {
      clearInterval(this.lookout);
      this.lookout = setInterval(() => depthNow() === entry && this.onPopState(), 300);
      return history.go(steps);
    }
    while (!this.isAfterBack && this.entries < this.layers.length) this.enter(this.entries + 1);
  }
  private get entry(): number {
    return Math.min(this.layers.length || 1, this.entries);
  }

  /**
   * The browser has arrived where it was led, or the member has gone back. After a step forward it is led back: pages
   * that have closed do not return.
   */
  private onPopState() {
    clearInterval(this.lookout);
    // Two quick presses may come as one step.
    let presses = this.isMoving || !this.layers.length ? 0 : this.entry - depthNow();
    if (presses > 0) {
      this.wanted = undefined;
      this.isAfterBack = true;
    }
    this.isMoving = true; // what opens and closes now is followed at the end
    for (; presses > 0; presses--) {
      const { page } = this.layers.at(-1) as Layer;
      const stays = page.beforeBack?.();
      if (this.layers.length === 1 && !(stays && page.hasStepBack())) {
        if (!stays) history.back();
        this.isMoving = false;
        return; // the next press leaves
      }
      if (stays) break;
      this.keep(this.layers.length - 1);
    }
    this.isMoving = false;
    this.follow();
  }

  /** Closes all layers but the first ones. */
  keep(count: number) {
    const gone = this.layers.slice(count);
    this.show(this.layers.slice(0, count));
    for (const layer of gone.reverse()) {
      layer.page.closed();
      layer.resolve(layer.page.answer);
    }
    if (gone.some((layer) => layer.kind === 'page') && this.top)
      for (const watcher of this.watchers) watcher('pop', routeOf(this.top));
    this.follow();
  }

  private show(layers: Layer[]) {
    const top = layers.findLastIndex((layer) => layer.kind === 'page');
    layers.forEach((layer, place) => {
      layer.page.covered = place < top;
    });
    this.layers = stage.layers = layers;
  }

  private layer(kind: Kind, name: string, props: object, draw: (page: Page<any, any>) => ComponentChildren): Layer {
    const key = ++this.keys;
    const page = new Page<any, any>(props, (answer) => {
      const place = this.layers.findIndex((layer) => layer.key === key);
      if (place < 0) return;
      page.answer = answer;
      this.keep(place);
    });
    return { key, kind, name, page, draw: () => draw(page), resolve() {} };
  }

  private async pageLayer(name: ScreenName, props: object, tell?: () => void): Promise<Layer | undefined> {
    this.opening++;
    try {
      const View = await loadPart(() => this.loadScreen(name, props), tell);
      // `screen` is kept in the props, so that a call that goes on behind other pages can open its page again.
      return View && this.layer('page', name, { screen: name, ...props }, (page) => <View page={page} />);
    } finally {
      setTimeout(() => this.opening--); // when it lies on top
    }
  }

  /**
   * For a page that replaces another one: there is nothing to go back to, so it is fetched until the network is back.
   */
  private async surePage(name: ScreenName, props: object): Promise<Layer> {
    for (;;) {
      const layer = await this.pageLayer(name, props);
      if (layer) return layer;
      await pause(3000);
    }
  }

  private add(layer: Layer): Promise<any> {
    return new Promise((resolve) => {
      layer.resolve = resolve;
      const below = this.layers.at(-1);
      // The focus returns here when the new layer closes, but not into a text field: that would open the phone's
      // keyboard.
      if (below) below.opener = document.querySelector<HTMLElement>(':focus:read-only');
      if (!this.isMoving && !this.isAfterBack) this.enter(this.layers.length + 1);
      this.show([...this.layers, layer]);
      this.follow();
      if (layer.kind === 'page') for (const watcher of this.watchers) watcher('push', routeOf(layer));
    });
  }

  /**
   * Opens a page on top; resolves to its answer when it closes. A double tap opens it once. While it is being fetched, the
   * next page that is asked for takes its place, and a step back calls it off.
   */
  push<Name extends ScreenName>(name: Name, ...[props]: Args<Name>): Promise<AnswerOf<Name> | undefined> {
    const before = this.underWay.get(name);
    if (before && (before.isThere || areAlike(before.props, props ?? {}))) {
      before.tap = this.taps;
      this.wanted = before;
      return before.answer;
    }
    const { resets } = this;
    const forget = () => this.underWay.get(name) === opening && this.underWay.delete(name);
    const open = async () => {
      // Whoever has gone elsewhere while it waited for the network doesn't miss it.
      const layer = await this.pageLayer(name, props ?? {}, () => this.wanted === opening && tellNotArrived());
      setTimeout(forget, 500);
      if (unasked.has(name)) this.wanted = opening;
      if (!layer || resets !== this.resets || this.wanted !== opening) return undefined;
      opening.isThere = true;
      return this.add(layer);
    };
    const opening: Opening = { props: props ?? {}, tap: this.taps, isThere: false, answer: Promise.resolve() };
    this.wanted = opening;
    this.underWay.set(name, opening);
    opening.answer = open();
    opening.answer.then(forget, forget); // once it has closed, it may be opened again at once
    return opening.answer;
  }

  /** Puts a page in the place of the one on top, with all that lies over it gone. */
  async replace<Name extends ScreenName>(name: Name, ...[props]: Args<Name>): Promise<void> {
    const { resets } = this;
    const layer = await this.surePage(name, props ?? {});
    if (resets !== this.resets) return;
    const place = this.layers.findLastIndex((each) => each.kind === 'page');
    this.keep(place + 1);
    const old = this.layers[place];
    this.show([...this.layers.slice(0, Math.max(0, place)), layer]);
    old?.page.closed();
    old?.resolve(undefined);
  }

  /** Leaves this page alone on the stack. */
  async reset<Name extends ScreenName>(name: Name, ...[props]: Args<Name>): Promise<void> {
    const layer = await this.surePage(name, props ?? {});
    this.resets++;
    this.underWay.clear();
    this.keep(1);
    const old = this.layers[0];
    this.show([layer]);
    old?.page.closed();
    old?.resolve(undefined);
  }

  /**
   * Shows something over the page and resolves to its answer, or to nothing when it is left. What `content` reads is
   * followed, so it redraws by itself. `label` is its name for screen readers.
   */
  async open<Answer = void>(
    kind: 'dialog' | 'sheet' | 'drawer',
    label: string,
    content: (close: (answer?: Answer) => void, page: Page<object, Answer>) => ComponentChildren,
  ): Promise<Answer | undefined> {
    // What comes by itself calls nothing off.
    if (this.wanted?.tap !== this.taps) this.wanted = undefined;
    const { kind: topKind, name } = this.layers.at(-1) ?? {};
    if (topKind === kind && name === label) return undefined; // a double tap
    return this.add(this.layer(kind, label, {}, (page) => content(page.close, page)));
  }

  dialog<Answer = void>(
    label: string,
    content: (close: (answer?: Answer) => void, page: Page<object, Answer>) => ComponentChildren,
  ) {
    return this.open<Answer>('dialog', label, content);
  }

  sheet<Answer = void>(label: string, content: (close: (answer?: Answer) => void) => ComponentChildren) {
    return this.open<Answer>('sheet', label, content);
  }
}

export const navigator = new Navigator();

let reached: unknown[] = [];

/**
 * Screen readers go on from the focus: it leads to the name of each page that opens, which is the document's title, too,
 * and back to what opened the page or sheet that has gone. Names may come late, and steps of one page have their own.
 */
function followPage() {
  const name = [...document.querySelectorAll<HTMLElement>('main:not([inert]) h1')].at(-1);
  const layer = navigator.layers.at(-1);
  if (!name || !layer) return;
  document.title = name.textContent as string;
  if (reached[0] === name && reached[1] === layer) return;
  reached = [name, layer];
  // Chromium goes on hiding a page that takes the focus before it has been drawn again.
  afterPaint(() => leadFocus(name, layer));
}

function leadFocus(name: HTMLElement, layer: Layer) {
  if (layer !== navigator.layers.at(-1)) return;
  const { opener } = layer;
  layer.opener = undefined;
  opener?.focus({ preventScroll: true });
  name.tabIndex = -1;
  // A page may have led it into a field by itself.
  if (document.activeElement !== opener && !document.querySelector('main:not([inert]) :focus:read-write'))
    name.focus({ preventScroll: true });
}

/**
 * A tap beside a text that is being written is meant to close the keyboard, not to leave the sheet and lose the text.
 */
function isWritingIn(dialog: HTMLElement): boolean {
  const field = document.activeElement as HTMLInputElement;
  return dialog.contains(field) && field.matches('textarea, input:not([type])') && field.value !== '';
}

/** A sheet goes down with the finger, and leaves when it is let go far enough. */
function closeWhenPulled(sheet: HTMLDialogElement) {
  const move = (distance: number) => {
    sheet.style.translate = distance ? `0 ${distance}px` : '';
    sheet.style.transition = distance ? 'none' : '';
  };
  followPull(sheet, {
    pull: move,
    letGo(distance) {
      const isWriting = isWritingIn(sheet);
      if (isWriting) (document.activeElement as HTMLElement).blur();
      const far = distance > 90 && !isWriting;
      if (far) history.back();
      // The sheet may refuse to close, while it is saving for example: then it slides back up.
      setTimeout(() => move(0), far ? 300 : 0);
    },
  });
}

const Modal = observer(({ layer }: { layer: Layer }) => {
  const element = useRef<HTMLDialogElement>(null);
  const wasWriting = useRef(false);
  useEffect(() => {
    if (layer.kind === 'sheet') closeWhenPulled(element.current as HTMLDialogElement);
  }, []);
  const { covered } = layer.page;
  // A modal dialog lies over everything, so it goes while a page is open on top of it.
  useLayoutEffect(() => (covered ? element.current?.close() : element.current?.showModal()), [covered]);
  return (
    <dialog
      ref={element}
      class={css[layer.kind]}
      aria-label={layer.name}
      onCancel={(event) => {
        event.preventDefault();
        if (event.cancelable) history.back();
      }}
      // When Escape or a phone's back button is pressed again without a tap between, browsers close it by themselves: the
      // page still decides whether it goes.
      onClose={() => {
        if (layer.page.covered) return;
        element.current?.showModal();
        history.back();
      }}
      onPointerDown={({ currentTarget }) => {
        wasWriting.current = isWritingIn(currentTarget);
      }}
      onClick={(event) => {
        const isBeside = event.target === element.current;
        if (isBeside && !wasWriting.current && !layer.page.isSteady) history.back();
      }}
    >
      <div class={css.inside}>
        <Drawn layer={layer} />
      </div>
    </dialog>
  );
});

const Drawn = observer(({ layer }: { layer: Layer }) => (
  <PageAround.Provider value={layer.page}>
    <ErrorBoundary>{layer.draw()}</ErrorBoundary>
  </PageAround.Provider>
));

export const Stage = observer(() => (
  <>
    {navigator.layers.map((layer) =>
      layer.kind === 'page' ? (
        <main key={layer.key} class={css.page} inert={layer !== navigator.top}>
          <Drawn layer={layer} />
        </main>
      ) : (
        <Modal key={layer.key} layer={layer} />
      ),
    )}
    {navigator.opening > 0 && <div class={css.opening} {...progress()} />}
  </>
));
