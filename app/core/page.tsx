import { autorun, makeAutoObservable, observableRef } from 'mobx';
import { createContext, type FunctionComponent } from 'preact';
import { useContext, useEffect, useState } from 'preact/hooks';
import { observer } from './observer';

/** What a page's state is given: its props, whether it is still there, and the way to close it with an answer. */
export class Page<Props = object, Answer = void> {
  /** False once the page has closed: steps after an `await` look at it before they change anything. */
  shown = true;
  /** True while another page covers this one; views and states may follow it. */
  covered = false;
  /** What its opener is given, also when the page is left with the back button. */
  answer: Answer | undefined = undefined;
  /** Set by a page that takes a step back itself: true when it did, so that the page stays. */
  beforeBack: (() => boolean) | undefined = undefined;
  /** False where a page with steps, which a link may open, has none to take back just now. */
  hasStepBack = (): boolean => true;
  /** Set by a page that shows what is new when a notice about it is tapped while it is open. */
  openedAgain: (() => unknown) | undefined = undefined;
  /** A dialog or sheet that is not left by a tap beside it. */
  isSteady = false;
  private readonly whenClosed: (() => void)[] = [];

  constructor(
    readonly props: Props,
    readonly close: (answer?: Answer) => void = () => {},
  ) {
    makeAutoObservable<this, 'whenClosed'>(this, {
      props: false,
      close: false,
      answer: false,
      beforeBack: false,
      hasStepBack: false,
      openedAgain: false,
      isSteady: false,
      whenClosed: false,
    });
  }

  /** For timers, players and subscriptions: `release` runs when the page closes. */
  onClose(release: () => void) {
    this.whenClosed.push(release);
  }

  closed() {
    this.shown = false;
    for (const release of this.whenClosed.splice(0)) release();
  }
}

export interface PageState {
  readonly page: Page<any, any>;
  start?(): unknown;
}

interface StateClass<Props, Answer, State> {
  new (page: Page<Props, Answer>): State;
  /** Fields that are only ever replaced as a whole. What they hold is not observed, so that long lists stay quick. */
  readonly replaced?: readonly (keyof State)[];
}

/** Makes a page's state observable, with its methods bound: its own ones, so a state class has no superclass. */
export function createState<Props, Answer, State extends PageState>(
  StateClass: StateClass<Props, Answer, State>,
  page: Page<Props, Answer>,
): State {
  const replaced = Object.fromEntries((StateClass.replaced ?? []).map((field) => [field, observableRef]));
  return makeAutoObservable(new StateClass(page), { page: false, ...replaced } as never, { autoBind: true });
}

export type PageView<Props, Answer> = FunctionComponent<{ page: Page<Props, Answer> }>;

/** Ties a screen to its state class; the state lives as long as the page, and its `start` runs once. */
export function screen<Props, Answer, State extends PageState>(
  StateClass: StateClass<Props, Answer, State>,
  View: FunctionComponent<{ state: State }>,
): PageView<Props, Answer> {
  const ObservedView = observer(View as never) as unknown as FunctionComponent<{ state: State }>;
  return function Screen({ page }) {
    const [state] = useState(() => createState(StateClass, page));
    useEffect(() => {
      void state.start?.();
    }, []);
    return <ObservedView state={state} />;
  };
}

/** The page, dialog or sheet on which something is drawn. */
export const PageAround = createContext<Page<any, any> | undefined>(undefined);

/** The same for a block of a page: its state lives as long as the block is drawn, and is covered with what it is on. */
export function block<Props extends object, State extends PageState>(
  StateClass: new (page: Page<Props>) => State,
  View: FunctionComponent<{ state: State }>,
): FunctionComponent<Props> {
  const Inside = screen(StateClass, View);
  return function Block(props) {
    const [page] = useState(() => new Page<Props>(props));
    const around = useContext(PageAround);
    useEffect(() => {
      page.onClose(autorun(() => (page.covered = !!around?.covered)));
      return () => page.closed();
    }, []);
    return <Inside page={page} />;
  };
}
