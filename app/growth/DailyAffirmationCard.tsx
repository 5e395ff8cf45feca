/*
 * Draws the daily affirmation by handing the state's present line, its place among the 100 and a
 * colour theme to the shared card. Presses and flicks on that card come back to the state as step
 * and hold.
 */
import { textTable } from '../core/language';
import { block } from '../core/page';
import { AffirmationCard } from './AffirmationCard';
import css from './AffirmationCard.module.css';
import { DailyAffirmationCardState } from './DailyAffirmationCard.state';

const cardText = textTable({
  title: { am: 'የዕለቱ አፈርሜሽን', en: 'DAILY AFFIRMATION', om: 'MIRKANEEFFANNOO GUYYAA', ti: 'ናይ ሎሚ ኣረጋግጽ' },
});

const themes = [
  { from: '#1e1b4b', to: '#4c1d95', color: '#8b5cf6', bar: '#ffd966' },
  { from: '#0f172a', to: '#0e7490', color: '#0ea5e9', bar: '#ffd966' },
  { from: '#0b1e3f', to: '#1d4ed8', color: '#d4af37', bar: '#fff' },
  { from: '#052e16', to: '#047857', color: '#10b981', bar: '#ffd966' },
  { from: '#1a1030', to: '#6d28d9', color: '#a78bfa', bar: '#ffd966' },
];

/** A sentence to say to oneself, on the home of everybody but trainees. */
export const DailyAffirmationCard = block(DailyAffirmationCardState, ({ state }) => {
  // Until the lines have loaded the text is undefined, while counter and bar already show the
  // place.
  const { index, affirmations } = state;
  return (
    <AffirmationCard
      theme={themes[index % themes.length] as (typeof themes)[number]}
      title={cardText('title')}
      end={<span class={css.counter}>{index + 1}/100</span>}
      text={affirmations[index]}
      part={(index + 1) / 100}
      step={state.step}
      hold={state.hold}
    />
  );
});
