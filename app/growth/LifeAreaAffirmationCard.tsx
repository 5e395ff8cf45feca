import { textTable } from '../core/language';
import { block } from '../core/page';
import { AffirmationCard } from './AffirmationCard';
import css from './AffirmationCard.module.css';
import { LifeAreaAffirmationCardState } from './LifeAreaAffirmationCard.state';
import { lifeAreaByKey, lifeAreaLabel, lifeAreas } from './lifeAreas';

const text = textTable({
  title: { am: 'የዕለቱ አፈርሜሽን', en: 'Daily affirmation', om: 'Mirkaneeffannoo guyyaa', ti: 'ናይ ሎሚ ኣረጋግጽ' },
  all: { am: 'ሁሉም', en: 'All', om: 'Hunda', ti: 'ኩሉ' },
});

/** The same for trainees, by the areas of a life. */
export const LifeAreaAffirmationCard = block(LifeAreaAffirmationCardState, ({ state }) => {
  const { shownList, position, selectedArea } = state;
  const words = shownList[position];
  const area = lifeAreaByKey(words?.area ?? '');
  const choices = [
    { key: undefined, color: '#d4af37', label: `✨ ${text('all')}` },
    ...lifeAreas.map((each) => ({ key: each.key, color: each.color, label: lifeAreaLabel(each) })),
  ];
  return (
    <AffirmationCard
      theme={{
        from: '#151027',
        to: `color-mix(in srgb, ${area.color} 38%, #151027)`,
        color: area.color,
        bar: area.color,
      }}
      title={text('title')}
      end={<span class={css.area}>{lifeAreaLabel(area)}</span>}
      words={words}
      part={shownList.length && (position + 1) / shownList.length}
      step={state.step}
    >
      <div class={css.areas} onPointerDown={(event) => event.stopPropagation()}>
        {choices.map(({ key, color, label }) => (
          <button
            key={label}
            type="button"
            style={{ '--c': color }}
            aria-pressed={key === selectedArea}
            onClick={() => state.selectArea(key)}
          >
            {label}
          </button>
        ))}
      </div>
    </AffirmationCard>
  );
});
