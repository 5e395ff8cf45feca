import type { appLanguage } from '../app/core/language';
import type { navigator } from '../app/core/navigator';
import type { PropsOf, ScreenName } from '../app/core/screens';

/** What the app's scripts share with each other: opens any screen without the way to it, in any language. */
export interface App {
  navigator: typeof navigator;
  language: typeof appLanguage;
}
/** For the page, which then has it as `app`. */
export const takeApp = `Promise.all(
  performance.getEntriesByType('resource').flatMap(({ name }) => /(start|pages)-[^/]+js$/.test(name) ? import(name) : []),
).then((files) => {
  const parts = files.flatMap(Object.values);
  app = {
    navigator: parts.find((part) => part?.layers),
    language: parts.find((part) => part?.code && Object.keys(part).length === 1),
  };
})`;

/** A screen of the app, and the button that opens a sheet over it. */
export type Place = {
  [Name in ScreenName]: [screen: Name, props?: PropsOf<Name>, button?: string | RegExp];
}[ScreenName];

/** Where rows and notices lead the demo's leader. */
export const rowPlaces: Place[] = [
  ['academy/LessonPlayerScreen', { moduleId: 1, lessonId: 1 }],
  ['academy/ModuleScreen', { moduleId: 1 }],
  ['academy/QnaScreen', { tab: 'my', questionId: 1 }],
  ['account/ProfileHubPage', { tab: 't_coach' }],
  ['daily_work/StrategicCalendarScreen', { day: '2027-02-14' }],
  ['events/DoorCheckinScreen', { eventId: 2 }],
  ['events/EventScreen', { id: 2, tab: 'orders' }],
  ['events/MyTicketsScreen', { tab: 'invited' }],
  ['growth/HabitsScreen', { tab: 'team' }],
  ['library/BookDetailScreen', { id: 4 }],
  ['library/BookUploadForm', { id: 4 }],
  ['library/DocumentsScreen', { documentId: '1' }],
  ['messenger/GroupInfoScreen', { roomId: 1 }],
  ['outreach/PresentationOrdersScreen', { orderId: 1 }],
  ['prospects/ProspectDetailScreen', { id: 11 }],
  ['team_reports/LegDetailScreen', { legNumber: 1, tab: 'members' }],
  ['team_reports/TeamMemberReportScreen', { userId: 4, tab: 'reports' }],
];
