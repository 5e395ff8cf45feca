import type { ComponentType } from 'preact';
import type { PageView } from './core/page';
import { screens as prospects } from './prospects/screens';

/**
 * Each feature's table of screens. They arrive as one file, while the first page rests. The start carries only that of
 * the prospects: neither the list that most members open nor the form for strangers waits for it.
 */
const features = {
  academy: () => import('./academy/screens'),
  account: () => import('./account/screens'),
  home: () => import('./home/screens'),
  prospects: async () => ({ screens: prospects }),
  calls: () => import('./calls/screens'),
  daily_work: () => import('./daily_work/screens'),
  events: () => import('./events/screens'),
  growth: () => import('./growth/screens'),
  library: () => import('./library/screens'),
  messenger: () => import('./messenger/screens'),
  network: () => import('./network/screens'),
  notifications: () => import('./notifications/screens'),
  outreach: () => import('./outreach/screens'),
  services: () => import('./services/screens'),
  team_reports: () => import('./team_reports/screens'),
};

type Features = typeof features;
type TableOf<Feature extends keyof Features> = Awaited<ReturnType<Features[Feature]>>['screens'];
type AnyScreen = {
  [Feature in keyof Features]: `${Feature}/${keyof TableOf<Feature> & string}`;
}[keyof Features];
type ViewOf<Name> = Name extends `${infer Feature extends keyof Features}/${infer Screen}`
  ? Screen extends keyof TableOf<Feature>
    ? TableOf<Feature>[Screen] extends (props: any) => Promise<{ default: infer View }>
      ? View
      : never
    : never
  : never;

declare module './core/screens' {
  interface Screens {
    all: { [Name in AnyScreen]: ViewOf<Name> };
  }
}

/** Views that are there from the start, so that the first page waits for nothing. */
const ready = new Map<string, PageView<any, any>>();
export const provideScreen = (name: AnyScreen, view: PageView<any, any>) => void ready.set(name, view);

/** So that no tap waits for them. */
export const fetchTables = () => void features.home().catch(() => {});

export async function loadScreen(name: string, props: object): Promise<PageView<any, any>> {
  const known = ready.get(name);
  if (known) return known;
  const [feature = '', screenName = ''] = name.split('/');
  const loadTable = features[feature as keyof Features] as
    | (() => Promise<{ screens: Record<string, (props: any) => Promise<{ default: ComponentType<any> }>> }>)
    | undefined;
  // The home opens at once after the splash, so it doesn't wait for its feature's table.
  const load =
    name === 'home/HomeScreen' ? () => import('./home/HomeScreen') : (await loadTable?.())?.screens[screenName];
  if (!load) throw new Error(`There is no screen ${name}`);
  const view = (await load(props)).default as PageView<any, any>;
  ready.set(name, view);
  return view;
}
