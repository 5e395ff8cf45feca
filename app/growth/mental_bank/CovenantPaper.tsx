/*
 * Draws the covenant from the state: its term, the member's name, the sums, the activities and the
 * signature. It changes nothing itself, so the contract page can show it while it is being filled
 * in and turn the same element into an image. Gaps are drawn for a missing name, and the signature
 * appears only once there are strokes.
 */
import AutoAwesome from '~icons/ic/round-auto-awesome';
import { dateOfDay } from '../../../common/dayNames';
import { hourlyValue } from '../../../common/growth/deposit';
import { formatThousands } from '../../../common/money';
import { afterEthiopianYear } from '../../core/ethiopianDates';
import { observer } from '../../core/observer';
import { today } from '../../core/today';
import css from './CovenantPaper.module.css';
import { covenantDateText } from './covenantDates';
import type { MentalBankScreenState } from './MentalBankScreen.state';
import { sumOf } from './mentalBank';
import { mentalBankText as text } from './mentalBank.texts';
import { CovenantSignaturePainter } from './SignatureInkPainter';

/** The covenant itself, as it is written, signed and shared. */
export const CovenantPaper = observer(({ state }: { state: MentalBankScreenState }) => {
  // The sums are added up on each drawing: last year's income becomes the value of an hour, the
  // future target is shown whole. The decisive index counts from 0 and the printed numbers from 1,
  // so index 2 marks the line "3."
  const { full_name, last_year_income, future_target, activities, decisive_activity_index } = state.covenant;
  // The term runs from the day of drawing, and the same date is printed as the day of signing.
  const day = dateOfDay(today());
  const from = covenantDateText(day);
  const until = covenantDateText(afterEthiopianYear(day));
  // Only the date is filled in, so "{name}" is still there to split at, and the name can be set in
  // bold between the halves. A translation has to keep that mark, or the name would follow the
  // whole sentence.
  const [beforeName, afterName] = text('paper_1', { until }).split('{name}');
  return (
    <article class={css.paper}>
      <header>
        <AutoAwesome />
        <h2>{text('paper')}</h2>
      </header>
      <div class={css.dates}>
        <p>{text('paper_until', { date: until })}</p>
        <p>{text('paper_from', { date: from })}</p>
      </div>
      <p>
        {beforeName}
        <b>{full_name || '_'.repeat(11)}</b>
        {afterName}
      </p>
      <p>
        {text('paper_2', {
          from,
          hour: formatThousands(hourlyValue(sumOf(last_year_income))),
          target: formatThousands(sumOf(future_target)),
        })}
      </p>
      <div class={css.activities}>
        <h3>{text('paper_activities')}</h3>
        {activities.map((activity, place) => (
          <p key={place} class={place === decisive_activity_index ? css.decisive : undefined}>
            {place + 1}. {place === decisive_activity_index && text('paper_decisive')}
            {activity}
          </p>
        ))}
      </div>
      <p class={css.vow}>{text('paper_vow')}</p>
      <hr />
      <p>
        <b>{text('paper_signer', { name: full_name || '_'.repeat(20) })}</b>
      </p>
      <small>{text('paper_signed', { date: from })}</small>
      <figure>
        {state.signatureStrokes.length > 0 && (
          <>
            <CovenantSignaturePainter strokes={state.signatureStrokes} />
            <figcaption>{text('paper_signature')}</figcaption>
          </>
        )}
      </figure>
    </article>
  );
});
