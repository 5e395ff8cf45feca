import { choice, type FieldsOf, list, text } from '../fields';

/** What people say in a live room. */
export const chatFields = { text: text(1000) };
export const questionFields = { text: text(1000) };
export const answerFields = { answer_text: text(2000) };

export const livePollFields = {
  question: text(300),
  options: list(6, text(100)),
};

/** A card that the host shows to all. */
export const pinFields = {
  kind: choice(['link', 'book', 'product', 'join', 'profile'], 'link'),
  title: text(200),
  url: text(1000),
};
export type LivePin = FieldsOf<typeof pinFields>;

/** A line that asks everybody to do something. */
export const callToActionFields = { text: text(500) };
