/*
 * Draws the affirmation of one life area in that area's colour, with a row of buttons below the
 * heading to stay with one area or go through all. The state works out the list and the place in
 * it; a choice there starts the list anew. Presses on the buttons are kept from the card, whose
 * gestures would otherwise hold it.
 */
import { lifeAreas } from '../../common/growth/lifeAreas';
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';
import { block } from '../core/page';
import { AffirmationCard } from './AffirmationCard';
import css from './AffirmationCard.module.css';
import { LifeAreaAffirmationCardState } from './LifeAreaAffirmationCard.state';
import { lifeAreaLabel } from './lifeAreaLabel';

const cardText = textTable({
  title: { am: 'የዕለቱ አፈርሜሽን', en: 'Daily affirmation', om: 'Mirkaneeffannoo guyyaa', ti: 'ናይ ሎሚ ኣረጋግጽ' },
  all: shared.all,
});

/** The same for trainees, by the areas of a life. */
export const LifeAreaAffirmationCard = block(LifeAreaAffirmationCardState, ({ state }) => {
  const { shownList, position, selectedArea } = state;
  // The position is a remainder of the list's length, so an entry is there even before the lines
  // have loaded; just its text is undefined then.
  const { area, text } = shownList[position] as (typeof shownList)[number];
  return (
    <AffirmationCard
      theme={{
        from: '#151027',
        to: `color-mix(in srgb, ${area.color} 38%, #151027)`,
        color: area.color,
        bar: area.color,
      }}
      title={cardText('title')}
      end={<span class={css.area}>{lifeAreaLabel(area)}</span>}
      text={text}
      part={(position + 1) / shownList.length}
      step={state.step}
      hold={state.hold}
    >
      <div class={css.areas} onPointerDown={(event) => event.stopPropagation()}>
        {[undefined, ...lifeAreas].map((choice) => (
          <button
            key={choice?.key}
            type="button"
            style={{ '--c': choice?.color ?? 'var(--gold)' }}
            aria-pressed={choice === selectedArea}
            onClick={() => state.selectArea(choice)}
          >
            {choice ? lifeAreaLabel(choice) : `✨ ${cardText('all')}`}
          </button>
        ))}
      </div>
    </AffirmationCard>
  );
});
