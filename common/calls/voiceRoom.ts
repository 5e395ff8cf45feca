import { text } from '../fields';

/** What a group's talk is about. */
export const voiceFields = { title: text(150) };
