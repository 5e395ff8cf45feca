/*
 * Lets the member pick the day of a report from a sheet that shows one month as a grid. The sheet
 * starts at the month of the given day; its state fetches the dates that have a report, and a step
 * to another month moves that state on and fetches again. A tap on a day goes through `choose` to
 * the sheet's `close`, which is how the day reaches the caller's promise. Days are YYYY-MM-DD text
 * throughout, so comparing them as strings puts them in date order.
 */
import ChevronLeft from '~icons/ic/round-chevron-left';
import ChevronRight from '~icons/ic/round-chevron-right';
import { dayOf, toDate } from '../../../common/clock';
import { dateText } from '../../../common/dates';
import { dateOfDay } from '../../../common/dayNames';
import { toText } from '../../../common/json';
import { apiClient, apiGet } from '../../core/api';
import { monthName, weekdayNames } from '../../core/dayNames';
import { textOf } from '../../core/language';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { block, type Page } from '../../core/page';
import { today } from '../../core/today';
import { ErrorNote } from '../../ui/ErrorNote';
import look from '../../ui/look.module.css';
import { back } from '../../ui/PageFrame';
import { iboReportText } from './IboDailyReportScreen.texts';
import css from './ReportDaySheet.module.css';

interface Props {
  day: string;
  choose: (day: string) => void;
}

const next = { am: 'ቀጣይ', en: 'Next', om: 'Itti aanu', ti: 'ዝቕጽል' };

class ReportDaysState {
  focusedMonth: Date;
  /** The days of that month that have a report. */
  reportDatesInMonth: string[] = [];
  readonly loading: Loading;

  constructor(readonly page: Page<Props>) {
    // Cuts the day to its month and starts on the first: "2024-03-17" gives "2024-03-01". The grid
    // relies on this, as it reads the first weekday from `focusedMonth`.
    this.focusedMonth = dateOfDay(`${page.props.day.slice(0, 7)}-01`);
    this.loading = new Loading(page);
  }

  start() {
    return this.loadReportDatesForMonth();
  }

  showMonth(step: 1 | -1) {
    const { focusedMonth: month } = this;
    // The `Date` constructor carries the month over the year's end: December plus 1 is January of
    // the next year. Being on the 1st, it cannot skip a short month, and noon keeps it well away
    // from the turn of the day.
    this.focusedMonth = new Date(month.getFullYear(), month.getMonth() + step, 1, 12);
    // The list belongs to `focusedMonth`, so it is emptied with the change; no day is marked until
    // the new answer is in.
    this.reportDatesInMonth = [];
    return this.loadReportDatesForMonth();
  }

  async loadReportDatesForMonth() {
    await this.loading.run(
      () => apiGet('/v1/ibo/daily_report.php', { month: dateText(this.focusedMonth).slice(0, 7) }),
      ({ data }) => (this.reportDatesInMonth = Array.isArray(data) ? data.map(toText) : []),
    );
  }

  get days(): string[] {
    const month = dateText(this.focusedMonth).slice(0, 8);
    // Day 0 of the next month is the last of this one: for February 2024 it is the 29th, so the
    // days run from "2024-02-01" to "2024-02-29".
    const count = new Date(this.focusedMonth.getFullYear(), this.focusedMonth.getMonth() + 1, 0).getDate();
    return Array.from({ length: count }, (_, place) => month + String(place + 1).padStart(2, '0'));
  }
}

const Month = block(ReportDaysState, ({ state }) => {
  const { page, focusedMonth, reportDatesInMonth, days, loading } = state;
  const now = today();
  const joined = toDate(apiClient.currentUser?.created_at);
  // Days before the member joined cannot be chosen. With 2024-03-10 as the first day, March begins
  // before it, so the way back is marked as disabled there.
  const first = joined ? dayOf(joined) : '';
  return (
    <>
      <header class={css.head}>
        <button
          type="button"
          class={look.tool}
          aria-label={textOf(back)}
          aria-disabled={(days[0] ?? '') <= first}
          onClick={() => void state.showMonth(-1)}
        >
          <ChevronLeft />
        </button>
        <h2 aria-live="polite">
          {monthName(focusedMonth)} {focusedMonth.getFullYear()}
        </h2>
        <button
          type="button"
          class={look.tool}
          aria-label={textOf(next)}
          aria-disabled={(days.at(-1) ?? '') >= now}
          onClick={() => void state.showMonth(1)}
        >
          <ChevronRight />
        </button>
      </header>
      <div class={css.month}>
        {weekdayNames().map((name) => (
          <small key={name}>{[...name][0]}</small>
        ))}
        {days.map((day, place) => (
          <button
            key={day}
            type="button"
            style={place ? undefined : { gridColumnStart: focusedMonth.getDay() + 1 }}
            disabled={day > now || day < first}
            aria-pressed={day === page.props.day}
            aria-current={day === now ? 'date' : undefined}
            data-sent={reportDatesInMonth.includes(day) || undefined}
            onClick={() => page.props.choose(day)}
          >
            {Number(day.slice(8))}
          </button>
        ))}
      </div>
      <ErrorNote>{loading.error}</ErrorNote>
    </>
  );
});

/** Asks for the day of a report, with those marked that have one. */
export const showReportDaySheet = (day: string): Promise<string | undefined> =>
  navigator.sheet<string>(iboReportText('choose_day'), (close) => (
    <div class={look.dialog}>
      <Month day={day} choose={close} />
    </div>
  ));
