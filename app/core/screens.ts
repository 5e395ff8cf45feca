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
