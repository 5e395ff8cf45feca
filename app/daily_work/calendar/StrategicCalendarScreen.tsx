/*
 * Draws the calendar screen from a single state object that is handed down to its parts; taps
 * either write to that object or call its methods, and the parts read the outcome back from it.
 * Two positions in the state move independently: the focused month decides what the grid shows,
 * the selected day decides the large date, the entry list and most of the panel. They can lie in
 * different months, so loading and errors are looked up separately for the focused and the
 * selected month. Days travel as zero-padded year-month-day strings in both calendar modes, and
 * Ethiopian dates are worked out only for display.
 */
import type { ComponentChildren } from 'preact';
import { useRef } from 'preact/hooks';
import Add from '~icons/ic/round-add';
import AutoAwesome from '~icons/ic/round-auto-awesome';
import Check from '~icons/ic/round-check';
import ChevronLeft from '~icons/ic/round-chevron-left';
import ChevronRight from '~icons/ic/round-chevron-right';
import Delete from '~icons/ic/round-delete';
import Info from '~icons/ic/round-info';
import Bell from '~icons/ic/round-notifications-active';
import Public from '~icons/ic/round-public';
import Clock from '~icons/ic/round-schedule';
import Star from '~icons/ic/round-star';
import { toDate } from '../../../common/clock';
import { formatClockTime } from '../../../common/dates';
import { dateOfDay } from '../../../common/dayNames';
import { formatShortDate } from '../../core/dates';
import { longDateText, monthName, weekdayName, weekdayNames } from '../../core/dayNames';
import { toEthiopianDate } from '../../core/ethiopianDates';
import { appLanguage } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { NewOnItsWay, OnItsWay } from '../../ui/OnItsWay';
import { PageFrame } from '../../ui/PageFrame';
import { RefreshButton } from '../../ui/RefreshButton';
import { Spinner } from '../../ui/Spinner';
import { type CalendarEvent, isAutoEntry } from './calendarService';
import css from './StrategicCalendarScreen.module.css';
import { monthGridDays, phoneDay, StrategicCalendarScreenState } from './StrategicCalendarScreen.state';
import { eventKindLabel, calendarText as text } from './StrategicCalendarScreen.texts';

interface Props {
  state: StrategicCalendarScreenState;
}

/**
 * Switching assigns the mode and nothing else. The selected day and focused month stay Gregorian
 * strings, so no conversion is needed and the same day remains chosen.
 */
const ModeToggle = observer(({ state }: Props) => (
  <fieldset class={css.modes} aria-label={text('mode')}>
    {(['Gregorian', 'Ethiopian'] as const).map((mode) => (
      <button key={mode} type="button" aria-pressed={mode === state.mode} onClick={() => (state.mode = mode)}>
        {text(mode)}
      </button>
    ))}
  </fieldset>
));

/** The chosen day, large in one calendar and small in the other. */
const EquivalentDates = observer(({ state: { mode, selectedDay } }: Props) => {
  const date = dateOfDay(selectedDay);
  const ethiopian = toEthiopianDate(date);
  const isGregorian = mode === 'Gregorian';
  // Used only in Ethiopian mode, where it becomes the small line; Gregorian mode puts the
  // Ethiopian text there instead.
  const gregorianText = appLanguage.code === 'en' ? formatShortDate(date) : longDateText(date);
  // For 2026-01-05, slice(8) yields '05' with its zero in Gregorian mode; in Ethiopian mode the
  // large number is 27, from the month ታኅሣሥ of 2018.
  return (
    <section class={css.date}>
      <b>{isGregorian ? selectedDay.slice(8) : ethiopian.day}</b>
      <div>
        <small>
          <Clock /> {text(`tag_${mode}`)}
        </small>
        <strong>
          {isGregorian ? `${monthName(date)} ${date.getFullYear()}` : `${ethiopian.monthName} ${ethiopian.year}`}
        </strong>
        <span>{text(`also_${mode}`, { date: isGregorian ? ethiopian.text : gregorianText })}</span>
      </div>
    </section>
  );
});

const DayCell = observer(({ state, day }: Props & { day: string }) => {
  // The first of two taps may have been for the menu that has led here.
  const isTapped = useRef(false);
  const date = dateOfDay(day);
  const ethiopian = toEthiopianDate(date);
  const isEthiopian = state.mode === 'Ethiopian';
  // The first number is drawn large, the second small: 5 January 2026 gives 5 and 27, and
  // Ethiopian mode turns them into 27 and 5.
  const days = [date.getDate(), ethiopian.day];
  if (isEthiopian) days.reverse();
  const events = state.eventsOfDay(day);
  // The prefix test works because days and months are zero-padded: '2026-02-01' does not start
  // with '2026-01' and is styled as outside. With no entries, events.length is 0 and the filter
  // drops it from the spoken label. A single event among tasks is enough for the event dot; the
  // reminder dot is decided separately. isActiveReminder is passed on its own here, so it must
  // work without being called on the state.
  return (
    <button
      type="button"
      class={day.startsWith(state.focusedMonth) ? css.day : css.outside}
      aria-pressed={day === state.selectedDay}
      aria-current={day === phoneDay() ? 'date' : undefined}
      aria-label={[
        isEthiopian ? ethiopian.text : longDateText(date),
        events.length && text('day_count', { n: events.length }),
      ]
        .filter(Boolean)
        .join(', ')}
      onClick={() => {
        isTapped.current = true;
        state.selectDay(day);
      }}
      onDblClick={() => isTapped.current && void state.selectDayAndAdd(day)}
    >
      <b>{days[0]}</b>
      <small>{days[1]}</small>
      <span>
        {events.length > 0 && <i class={events.some(({ isEvent }) => isEvent) ? css.eventDot : css.taskDot} />}
        {events.some(state.isActiveReminder) && <i class={css.reminderDot} />}
      </span>
    </button>
  );
});

const MonthCard = observer(({ state }: Props) => {
  // Both months are checked because the entries of the selected day may belong to a month that is
  // no longer in the grid. If both failed, the focused month's error is the one shown.
  const failed = [state.focused, state.selected].find((month) => month?.loading.error);
  // The grid is drawn even while loading or after a failure; Loaded gets done as true and no
  // content, so it only adds the busy and error display below. The weekday names must start on the
  // same day as monthGridDays, which begins its rows on Sunday. The arrow handlers are passed
  // unbound, so they must not rely on being called as methods of the state.
  return (
    <section class={css.month}>
      <header>
        <button type="button" class={look.tool} aria-label={text('previous')} onClick={state.showPreviousCalendarMonth}>
          <ChevronLeft />
        </button>
        <h2 aria-live="polite">{state.monthTitle}</h2>
        <button type="button" class={look.tool} aria-label={text('next')} onClick={state.showNextCalendarMonth}>
          <ChevronRight />
        </button>
      </header>
      <div class={css.grid}>
        {weekdayNames().map((name) => (
          <abbr key={name} title={name}>
            {name.slice(0, 3)}
          </abbr>
        ))}
        {monthGridDays(state.focusedMonth).map((day) => (
          <DayCell key={day} state={state} day={day} />
        ))}
      </div>
      <Loaded of={{ busy: state.busy, error: failed?.loading.error ?? '', done: true }} retry={state.loadCalendarMonth}>
        {null}
      </Loaded>
    </section>
  );
});

const EntryTile = observer(({ state, event }: Props & { event: CalendarEvent }) => {
  const { title, date, time, description, isGlobal, isMine, isEvent, source } = event;
  const isDone = state.isDone(event);
  const isAuto = isAutoEntry(event);
  // A date and time without a zone is parsed as local time, so 20:00 stays 20:00 on the phone's
  // own clock.
  const clock = formatClockTime(new Date(`${date}T${time}`));
  // The order decides when several flags are set: an automatic entry is named by its source, and a
  // global event reads as global, not as event.
  const kind = isAuto ? eventKindLabel(source) : text(isGlobal ? 'global' : isEvent ? 'event' : 'task');
  // Built once, since the same words go into a button for automatic entries and a plain block for
  // others. An automatic entry has its description joined to the small line; otherwise it gets a
  // line of its own.
  const content = (
    <>
      <b class={look.lines}>{title}</b>
      <small>{[clock, kind, isAuto && description].filter(Boolean).join(' • ')}</small>
      {!isAuto && description && <small class={css.description}>{description}</small>}
      <OnItsWay path="/v1/calendar/" about={{ id: event.id }} />
    </>
  );
  // A global entry keeps its star whether done or not, so aria-pressed is what tells its state.
  // Only automatic entries have words that can be tapped, leading to their source.
  return (
    <li class={isGlobal ? css.globalEntry : css.entry}>
      <button
        type="button"
        class={css.box}
        aria-pressed={isDone}
        aria-label={text('done', { title })}
        onClick={() => void state.toggleCalendarEntryDone(event)}
      >
        <i>{isGlobal ? <Star /> : isDone && <Check />}</i>
      </button>
      {isAuto ? (
        <button type="button" class={css.words} onClick={() => void state.openSource(event)}>
          {content}
        </button>
      ) : (
        <div class={css.words}>{content}</div>
      )}
      {state.isActiveReminder(event) && <i class={css.reminderDot} role="img" aria-label={text('reminds')} />}
      {isMine && (
        <button
          type="button"
          class={css.delete}
          aria-label={text('delete', { title })}
          onClick={() => void state.removeCalendarEntry(event)}
        >
          <Delete />
        </button>
      )}
    </li>
  );
});

const DayEntries = observer(({ state }: Props) => {
  const events = state.eventsOfDay(state.selectedDay);
  // A month with no record yet counts as busy, so the list shows a spinner and does not claim that
  // the day is empty.
  const { busy, done } = state.selected?.loading ?? { busy: true, done: false };
  // An empty day has three outcomes: loaded shows the notice, still busy shows the spinner, and
  // neither, as after a failed load, leaves the paragraph blank while MonthCard shows the error.
  return (
    <section class={css.entries}>
      <h2>
        <Bell /> {text('entries')}
      </h2>
      <NewOnItsWay
        path="/v1/calendar/create.php"
        about={{ date: state.selectedDay }}
        text={({ title, date, time }) => `${title}\n${formatClockTime(toDate(`${date}T${time}`) as Date)}`}
        there={events}
        nothing={
          !events.length && (
            <p class={css.none}>
              {done ? (
                <>
                  <Info /> {text('none')}
                </>
              ) : (
                busy && <Spinner size={24} />
              )}
            </p>
          )
        }
      />
      <ul>
        {events.map((event) => (
          <EntryTile key={event.id} state={state} event={event} />
        ))}
      </ul>
    </section>
  );
});

/**
 * Needs no observer: it reads only its props, and the state behind its children is read while
 * DayPanel renders.
 */
const InfoTile = (props: { icon: ComponentChildren; colour: string; title: string; children: ComponentChildren }) => (
  <li class={look.row}>
    <i class={look.tile} style={{ '--c': props.colour }}>
      {props.icon}
    </i>
    <span>
      <b>{props.title}</b>
      <small>{props.children}</small>
    </span>
  </li>
);

const DayPanel = observer(({ state }: Props) => {
  const { selected, focused, selectedDay, activeReminders } = state;
  const date = dateOfDay(selectedDay);
  // The two counts wait for different months: the day's count for the selected one, the reminders
  // for the focused one. Until that month is loaded a dash stands in, so that 0 always means a
  // counted zero.
  return (
    <ul class={css.panel}>
      <InfoTile icon={<Public />} colour="var(--gold)" title={text('period')}>
        {weekdayName(date)}, {longDateText(date)}
        <br />
        {toEthiopianDate(date).text}
      </InfoTile>
      <InfoTile icon={<AutoAwesome />} colour="#22d3ee" title={text('day')}>
        {text('day_count', { n: selected?.loading.done ? state.eventsOfDay(selectedDay).length : '–' })}
      </InfoTile>
      <InfoTile icon={<Star />} colour="#10b981" title={text('reminders')}>
        {text('reminders_count', { n: focused?.loading.done ? activeReminders : '–' })}
      </InfoTile>
    </ul>
  );
});

/**
 * The refresh button, the page's own refresh and the retry in MonthCard share loadCalendarMonth,
 * so a change to it affects all three. The add button passes no day, unlike a double tap on a
 * cell, which selects its day first.
 */
export default screen(StrategicCalendarScreenState, ({ state }) => (
  <PageFrame
    title={<i class={css.title}>{text('title')}</i>}
    subtitle={<span class={css.subtitle}>{text('subtitle')}</span>}
    actions={
      <>
        <RefreshButton of={state} load={state.loadCalendarMonth} />
        <ModeToggle state={state} />
      </>
    }
    foot={
      <Button kind="primary" icon={<Add />} onClick={() => void state.openCalendarAddSheet()}>
        {text('add')}
      </Button>
    }
    refresh={state.loadCalendarMonth}
  >
    <EquivalentDates state={state} />
    <MonthCard state={state} />
    <DayEntries state={state} />
    <DayPanel state={state} />
  </PageFrame>
));
