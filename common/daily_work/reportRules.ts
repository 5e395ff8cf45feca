import * as shared from '../sharedWords';
import type { Words } from '../words';

/** What an IBO plans and does in a day, in the order of the form. */
export const workNames = {
  prospect: { am: 'ፕሮስፔክት', en: 'Prospect', om: 'Prospect', ti: 'ፕሮስፔክት' },
  invitation: { am: 'ግብዣ', en: 'Invitation', om: 'Affeerraa', ti: 'ዕድመ' },
  presentation: shared.presentation,
  followUp: shared.followUp,
  enabling: { am: 'ማብቃት', en: 'Enabling', om: 'Dandeessisuu', ti: 'ምብቃዕ' },
  events: { am: 'ዝግጅት', en: 'Events', om: 'Sagantaa', ti: 'መደብ' },
} satisfies Record<string, Words>;
export type Work = keyof typeof workNames;
export const works = Object.keys(workNames) as Work[];
export type Counts = Record<Work, number>;

export const rituals = ['sport', 'prayer', 'mentalBank', 'reading', 'affirmation'] as const;
export const platforms = ['tiktok', 'facebook', 'telegram', 'instagram'] as const;
export const eventCodes = ['NBO', 'BT', 'TT', 'PT', 'AT', 'GS', 'ST', 'HP', 'ABC'] as const;
export const trainingLevels = ['Blue', 'Yellow', 'Orange', 'Green', 'Gold'] as const;

/** The number of the notification that a phone plans for the evening while the report is not sent. */
export const reportReminder = 88888;

/** The greatest count or sum that a day can have. */
export const mostInADay = 999_999;

export const totalOf = (counts: Counts): number => works.reduce((sum, work) => sum + counts[work], 0);

/** How much of a plan was done, 0 to 100. More than planned is 100, and without a plan it is 0. */
export const percentOf = (done: number, planned: number): number =>
  planned > 0 ? Math.min(100, Math.round((100 * done) / planned)) : 0;

/** The score of a day, 0 to 100: half for the plan, a quarter each for the rituals and the posts. */
export const dailyPerformance = (planned: number, done: number, ritualsDone: number, posts: number): number =>
  Math.round(
    0.5 * percentOf(done, planned) +
      0.25 * percentOf(ritualsDone, rituals.length) +
      0.25 * percentOf(posts, platforms.length),
  );
