/*
 * Shows the page on which a work day's goal, hours and cash are written down. Inputs write to the
 * shared state, and the rates, deposits and balances shown are read back from it, so the table and
 * the tiles follow the typing. Only the banner waits for loading; the other sections are drawn at
 * once and fall back to empty values until the bank is there. From here the member goes on to the
 * evening record, or to a new work day when this one is closed or lies in the past.
 */
import CheckCircle from '~icons/ic/round-check-circle';
import Delete from '~icons/ic/round-delete';
import { dateOfDay } from '../../../common/dayNames';
import { isTooLong } from '../../../common/growth/deposit';
import { workDayFields } from '../../../common/growth/mentalBank';
import { formatThousands } from '../../../common/money';
import { birrText } from '../../core/birrText';
import { longDateText } from '../../core/dayNames';
import { observer } from '../../core/observer';
import { showMissing } from '../../core/showMissing';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { SectionCard } from '../../ui/SectionCard';
import { SumField } from '../../ui/SumField';
import { covenantDateText } from './covenantDates';
import css from './DailyRecord.module.css';
import type { MentalBankScreenState } from './MentalBankScreen.state';
import { isSum } from './mentalBank';
import shared from './mentalBank.module.css';
import { mentalBankText as text } from './mentalBank.texts';
import { SignaturePad } from './SignaturePad';

interface Props {
  state: MentalBankScreenState;
}

/** In one line, however narrow the tile is. */
const birr = (amount: number) => birrText(amount).replace(' ', '\u00a0');

/** The goal, the hours and the balance of a work day. */
export const DailyRecord = observer(({ state }: Props) => (
  <PageFrame
    title={text('ledger_title')}
    actions={
      <Button
        kind="danger"
        class={css.delete}
        icon={<Delete />}
        busy={state.saving.busy}
        onClick={() => void state.deleteAllMentalBank()}
      >
        {text('delete')}
      </Button>
    }
  >
    <div class={shared.view}>
      <Loaded of={state.loading} retry={state.loadMentalBank}>
        <Banner state={state} />
      </Loaded>
      <SectionCard title={text('objective')}>
        <p class={css.date}>📅 {covenantDateText(dateOfDay(state.record.report_date))}</p>
        <Field
          label={text('goal')}
          placeholder={text('goal_hint')}
          value={state.record.today_goal}
          lines={3}
          maxLength={workDayFields.today_goal.longest}
          readOnly={state.isReadOnly}
          required
          onText={(typed) => state.write({ today_goal: typed })}
        />
      </SectionCard>
      <Matrix state={state} />
      <Sums state={state} />
      <Confirmation state={state} />
    </div>
  </PageFrame>
));

/**
 * Appears for a closed day or one from an earlier date. If both are true, closed wins: the text
 * then names the deposit and not the date.
 */
const Banner = observer(({ state }: Props) => {
  // Needed for the closed text only; empty as long as no bank is loaded.
  const name = state.bank?.covenant.full_name ?? '';
  if (!state.locked && !state.isEarlier) return null;
  return (
    <section class={state.locked ? css.closed : css.unfinished}>
      {state.locked && <CheckCircle />}
      {state.locked && <b>{text('closed_title')}</b>}
      <p>
        {state.locked
          ? text('closed_text', { name, deposit: formatThousands(state.activityDeposit) })
          : text('earlier', { day: longDateText(dateOfDay(state.record.report_date)) })}
      </p>
      <Button kind="outline" onClick={() => void state.startNewWorkDay()}>
        {text('new_day')}
      </Button>
    </section>
  );
});

/**
 * One row for each activity. Activities, rates and hours belong together by their place, so these
 * lists must keep the same order. The record holds the hours as typed, which the input shows
 * unchanged; the state's own hours are numbers, used for the deposit. The note below the table
 * depends on all hours of the day together, not on one row.
 */
const Matrix = observer(({ state }: Props) => {
  // Before the bank is loaded the table has its head and no rows.
  const { activities = [] } = state.bank?.covenant ?? {};
  const amount = (whole: number) => text('birr', { n: whole });
  return (
    <SectionCard
      title={text('matrix')}
      action={
        <Button kind="link" class={css.edit} onClick={() => (state.view = 'goalSetup')}>
          {text('edit_goals')}
        </Button>
      }
    >
      <table class={css.matrix}>
        <thead>
          <tr>
            <th>{text('column_activity')}</th>
            <th>{text('column_rate')}</th>
            <th>{text('column_hours')}</th>
            <th>{text('column_deposit')}</th>
          </tr>
        </thead>
        <tbody>
          {activities.map((activity, place) => {
            // A rate of 200 with 1.5 hours gives a deposit of 300. A missing rate or hour counts
            // as 0, so the cell never shows NaN.
            const rate = state.rates[place] ?? 0;
            return (
              <tr key={place}>
                <th scope="row">
                  <span class={look.lines}>{activity}</span>
                  {place === state.bank?.decisiveIndex && <small>{text('decisive_mark')}</small>}
                </th>
                <td>{amount(rate)}</td>
                <td>
                  <input
                    aria-label={text('hours_of', { text: activity })}
                    aria-invalid={!isSum(state.record.hours[place] ?? '')}
                    inputMode="decimal"
                    autocomplete="off"
                    placeholder="0"
                    maxLength={5}
                    readOnly={state.isReadOnly}
                    value={state.record.hours[place]}
                    onInput={(event) => state.setActivityHours(place, event.currentTarget.value)}
                  />
                </td>
                <td>{amount(rate * (state.hours[place] ?? 0))}</td>
              </tr>
            );
          })}
        </tbody>
      </table>
      <ErrorNote>{isTooLong(state.hours) && text('day_hours')}</ErrorNote>
    </SectionCard>
  );
});

/**
 * Until hours are entered, today's deposit and the total show words in place of a sum, so an open
 * day isn't mistaken for one that earned 0. The balance from before and the remaining balance are
 * shown as sums in either case. The unit at the end of the cash field is the birr phrase with an
 * empty number, trimmed to the bare word.
 */
const Sums = observer(({ state }: Props) => {
  // The colour goes to the stylesheet as the variable --c, so one set of rules serves all three
  // tiles.
  const tile = (label: string, value: string, colour: string) => (
    <div style={{ '--c': colour }}>
      <small>{label}</small>
      <b>{value}</b>
    </div>
  );
  const { record, hasHours } = state;
  return (
    <SectionCard title={text('sums')}>
      <div class={css.tiles}>
        {tile(text('deposit_today'), hasHours ? birr(state.activityDeposit) : text('open_today'), 'var(--gold-light)')}
        {tile(text('deposit_before'), birr(state.previousBalance), 'var(--sky)')}
        {tile(text('deposit_total'), hasHours ? birr(state.todaysDeposit) : text('open_total'), 'var(--green-light)')}
      </div>
      <div class={css.cash}>
        <SumField
          label={<b>{text('cash')}</b>}
          placeholder={text('cash_hint')}
          value={record.cash_deduction}
          readOnly={state.isReadOnly}
          end={text('birr', { n: '' }).trim()}
          onText={(typed) => state.write({ cash_deduction: typed })}
        />
        <p class={look.soft}>{text('cash_note')}</p>
        <p>
          {text('remaining')}
          <b>{birr(state.finalRemainingBalance)}</b>
        </p>
      </div>
      <Field
        label={text('in_words')}
        placeholder={text('in_words_hint')}
        value={record.earned_in_words}
        maxLength={workDayFields.earned_in_words.longest}
        readOnly={state.isReadOnly}
        onText={(typed) => state.write({ earned_in_words: typed })}
      />
    </SectionCard>
  );
});

/**
 * Repeats the name and the remaining balance as the sentence to be confirmed, with quoted words
 * for the balance while there are no hours. A closed day shows a note here and no longer offers
 * the signature or the way to the evening record.
 */
const Confirmation = observer(({ state }: Props) => (
  <SectionCard title={text('confirmation')}>
    <p class={css.confirmation}>
      {text('confirm_day', {
        name: state.bank?.covenant.full_name ?? '',
        balance: state.hasHours ? birr(state.finalRemainingBalance) : `"${text('open_today')}"`,
      })}
    </p>
    {state.locked ? (
      <p class={css.locked}>{text('ledger_locked')}</p>
    ) : (
      <>
        <SignaturePad />
        <Button
          kind="primary"
          onClick={() => {
            // The state decides whether the evening record opens; this button makes no check of
            // its own.
            state.continueToEveningRecord();
            // The hours carry no browser rule such as required, so :invalid would miss them. They
            // mark themselves with aria-invalid, which is why both are looked for.
            showMissing(':is(:invalid, [aria-invalid=true])');
          }}
        >
          {text('to_evening')}
        </Button>
      </>
    )}
  </SectionCard>
));
