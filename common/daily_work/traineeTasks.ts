/** What trainees tick off each day. */
export const traineeTasks = ['training', 'workbook', 'mental_bank', 'prayer', 'reading', 'sport'] as const;
export type TraineeTask = (typeof traineeTasks)[number];
