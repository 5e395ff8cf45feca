import type { ComponentType } from 'preact';
import type { notBuiltYet } from './notBuiltYet';
import type { PageView } from './page';

/** Each feature's table of screens, loaded when the first of them opens: the start carries none. */
const features = {
  account: () => import('../account/screens'),
  home: () => import('../home/screens'),
  prospects: () => import('../prospects/screens'),
  library: () => import('../library/screens'),
  messenger: () => import('../messenger/screens'),
  notifications: () => import('../notifications/screens'),
  services: () => import('../services/screens'),
};

type Features = typeof features;
type TableOf<Feature extends keyof Features> = Awaited<ReturnType<Features[Feature]>>['screens'];
export type LaterScreen = (typeof notBuiltYet)[number];
export type BuiltScreen = {
  [Feature in keyof Features]: `${Feature}/${keyof TableOf<Feature> & string}`;
}[keyof Features];
/** A screen is named by its place: `prospects/ProspectFormScreen`. */
export type ScreenName = BuiltScreen | LaterScreen;

type ViewOf<Name> = Name extends `${infer Feature extends keyof Features}/${infer Screen}`
  ? Screen extends keyof TableOf<Feature>
    ? TableOf<Feature>[Screen] extends () => Promise<{ default: infer View }>
      ? View
      : never
    : never
  : never;
export type PropsOf<Name> = ViewOf<Name> extends PageView<infer Props, any> ? Props : object;
export type AnswerOf<Name> = ViewOf<Name> extends PageView<any, infer Answer> ? Answer : undefined;
/** The screens that open without being given anything. */
export type PlainScreen = { [Name in ScreenName]: object extends PropsOf<Name> ? Name : never }[ScreenName];

/** Views that are there from the start, so that the first page waits for nothing. */
const ready = new Map<string, PageView<any, any>>();
export const provideScreen = (name: BuiltScreen, view: PageView<any, any>) => void ready.set(name, view);

export async function loadScreen(name: ScreenName): Promise<PageView<any, any>> {
  const known = ready.get(name);
  if (known) return known;
  const [feature = '', screenName = ''] = name.split('/');
  const loadTable = features[feature as keyof Features] as
    | (() => Promise<{ screens: Record<string, () => Promise<{ default: ComponentType<any> }>> }>)
    | undefined;
  // The home opens at once after the splash, so it doesn't wait for its feature's table.
  const load =
    name === 'home/HomeScreen' ? () => import('../home/HomeScreen') : (await loadTable?.())?.screens[screenName];
  const view = (load ? (await load()).default : (await import('./NotBuiltYetPage')).default) as PageView<any, any>;
  if (load) ready.set(name, view);
  return view;
}
