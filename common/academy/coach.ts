import { text } from '../fields';

/** What a member asks the AI coach. */
export const coachFields = { message: text(2000) };
