import { askEarly } from './api';
import type { PageView } from './page';

/**
 * The app's screens by their names, which are their places: `prospects/ProspectFormScreen`. What puts the app together
 * declares them here (`all`), so that the navigator knows their props without knowing any feature.
 */
// biome-ignore lint/suspicious/noEmptyInterface: it is filled from outside
export interface Screens {}

type All = Screens extends { all: infer Views } ? Views : Record<string, PageView<any, any>>;
export type ScreenName = keyof All & string;
export type PropsOf<Name extends ScreenName> = All[Name] extends PageView<infer Props, any> ? Props : object;
export type AnswerOf<Name extends ScreenName> = All[Name] extends PageView<any, infer Answer> ? Answer : undefined;
/** The screens that open without being given anything. */
export type PlainScreen = { [Name in ScreenName]: object extends PropsOf<Name> ? Name : never }[ScreenName];

type GivenTo<Module> = Module extends { default: PageView<infer Props, any> } ? Props : never;

/**
 * For a feature's table: what the screen asks for first, as its calls have it, is under way with the tap and not after
 * the screen's files. What depends on the screen's props may be nothing.
 */
export const asking =
  <Module>(
    load: () => Promise<Module>,
    ...paths: (string | ((props: GivenTo<Module>) => string | false | 0 | undefined))[]
  ) =>
  (props: GivenTo<Module>): Promise<Module> => {
    for (const each of paths) {
      const path = typeof each === 'string' ? each : each(props);
      if (path) askEarly(path);
    }
    return load();
  };
