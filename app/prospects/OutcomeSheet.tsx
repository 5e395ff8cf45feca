/*
 * Asks for the result of a contact, the next appointment and an optional note, then confirms
 * briefly what was recorded. The sheet's state holds the entries and decides when they are
 * complete; the fields write straight into them, and the form sends them on saving. Whether the
 * contact was a call or a message changes the title and the outcomes on offer.
 */
import type { Channel } from '../../common/phones';
import { callOutcomes, channelWords, messageOutcomes, outcomeWords } from '../../common/prospects/contactWords';
import * as shared from '../../common/sharedWords';
import { formatShortDateTime } from '../core/dates';
import { textOf, textTable } from '../core/language';
import { observer } from '../core/observer';
import { createState, Page } from '../core/page';
import { showFloatingSnack } from '../core/snack';
import { Field } from '../ui/Field';
import { chosenIn, typedIn } from '../ui/fieldsIn';
import look from '../ui/look.module.css';
import { MomentChoice } from '../ui/MomentChoice';
import { openForm } from '../ui/openForm';
import css from './OutcomeSheet.module.css';
import { OutcomeSheetState } from './OutcomeSheet.state';

const text = textTable({
  afterCall: {
    am: '{name} — ውጤቱ ምን ነበር?',
    en: '{name} — how did it go?',
    om: "{name} — bu'aan isaa maal ture?",
    ti: '{name} — ውጽኢቱ እንታይ ነይሩ?',
  },
  afterMessage: {
    am: '{name} — ምን ሆነ?',
    en: '{name} — what happened?',
    om: "{name} — maal ta'e?",
    ti: '{name} — እንታይ ኮይኑ?',
  },
  next: {
    am: '📅 ተለዋጭ ቀጠሮ / ቀጣይ ክትትል (ግዴታ)',
    en: '📅 Next appointment or follow-up (required)',
    om: '📅 Beellama / hordoffii itti aanu (dirqama)',
    ti: '📅 ዝቕጽል ቆጸራ ወይ ክትትል (ኣድላዪ)',
  },
  chooseDay: shared.chooseDay,
  note: {
    am: '📝 ማስታወሻ (አማራጭ)',
    en: '📝 Note (optional)',
    om: '📝 Yaadannoo (filannoo)',
    ti: '📝 መዘኻኸሪ (ኣማራጺ)',
  },
  later: shared.later,
  save: { am: 'መዝግብ', en: 'Save', om: 'Galmeessi', ti: 'መዝግብ' },
});

/**
 * `entered` is the form's own object of fields, so what is touched or typed here is what gets
 * sent. The missing day is pointed out only once an outcome has been chosen, so a call's sheet
 * doesn't open with an error.
 */
const OutcomeFields = observer(({ state, state: { entered } }: { state: OutcomeSheetState }) => (
  <>
    <div class={css.outcomes}>
      {(state.isMessage ? messageOutcomes : callOutcomes).map((outcome) => (
        <button
          key={outcome}
          type="button"
          aria-pressed={entered.result === outcome}
          onClick={({ currentTarget }) => {
            // Scrolls only while no day is chosen, so changing the outcome later doesn't move the
            // sheet. It looks for the first input in the dialog, so another input placed above the
            // day would become the target. With `nearest`, nothing moves if it is already in view.
            entered.result = outcome;
            // On small screens the day, which is chosen next, lies below.
            if (!entered.next.date)
              currentTarget
                .closest('dialog')
                ?.querySelector('input')
                ?.parentElement?.scrollIntoView({ block: 'nearest' });
          }}
        >
          {textOf(outcomeWords[outcome])}
        </button>
      ))}
    </div>
    <h3 class={look.soft}>{text('next')}</h3>
    <MomentChoice
      {...chosenIn(entered, 'next')}
      dateError={entered.result && !entered.next.date ? text('chooseDay') : undefined}
    />
    <Field label={text('note')} lines={2} maxLength={10_000} {...typedIn(entered, 'note')} />
  </>
));

/**
 * Asks what came of a call or a message and when the next appointment is, unless the member leaves it for later.
 */
export async function showOutcomeSheet(id: number, name: string, channel?: Channel): Promise<void> {
  // No channel counts as a call, as it does in the state's `isMessage`. The two must agree, or the
  // title would not fit the outcomes below it.
  const isMessage = channel && channel !== 'call';
  const title = isMessage
    ? `${textOf(channelWords[channel])} · ${text('afterMessage', { name })}`
    : `📞 ${text('afterCall', { name })}`;
  // A new state for each opening empties the fields, but takes up the form already kept for this
  // prospect's id. For a message it starts with `msg_sent` chosen.
  const state = createState(OutcomeSheetState, new Page({ id, channel }));
  const recorded = await openForm({
    title,
    content: () => <OutcomeFields state={state} />,
    label: text('save'),
    cancel: text.words.later,
    // Needs an outcome and an appointment that `futureOf` accepts; the note may stay empty.
    isReady: () => state.isComplete,
    form: state.form,
    save: state.submitOutcome,
  });
  // Put off or closed, there is no outcome to confirm.
  if (!recorded?.result) return;
  const { result, next } = recorded;
  showFloatingSnack(`✓ ${textOf(outcomeWords[result])} · 📅 ${formatShortDateTime(next)}`, { seconds: 2 });
}
