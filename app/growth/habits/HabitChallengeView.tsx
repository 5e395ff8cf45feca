/*
 * Draws one habit challenge as a column of cards. The day, the answers and the counts are read
 * from `habit`, while taps and typed text go to `state`, which sends them and loads the result.
 * Components that read observable state are wrapped in `observer`, and the buttons that send are
 * disabled while `state.posting` is busy, so a second tap can't overlap the first. The question
 * about yesterday and the calendar both rely on `openYesterday`, so they agree on which day can
 * still be answered.
 */
import type { ComponentChildren } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import ArrowForward from '~icons/ic/round-arrow-forward';
import Block from '~icons/ic/round-block';
import Eco from '~icons/ic/round-eco';
import Send from '~icons/ic/round-send';
import { longestHabitText } from '../../../common/growth/habit';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { NewOnItsWay, OnItsWay } from '../../ui/OnItsWay';
import css from './HabitChallengeView.module.css';
import { checkPath, type HabitsScreenState } from './HabitsScreen.state';
import { habitsText } from './HabitsScreen.texts';
import {
  currentHabitDay,
  type HabitChallenge,
  habitMilestones,
  isFinished,
  isOwn,
  milestonePercent,
  openYesterday,
} from './habits';

interface Props {
  state: HabitsScreenState;
  habit: HabitChallenge;
}

/**
 * `kind` picks both the style and the heading, so a new kind needs a class and a text of that
 * name.
 */
const SwapSide = ({ kind, icon, habit }: { kind: 'stop' | 'build'; icon: ComponentChildren; habit: string }) => (
  <div class={css[kind]}>
    <small>
      {icon} {habitsText(kind)}
    </small>
    <p class={look.lines} style={{ '--lines': 8 }}>
      {habit}
    </p>
  </div>
);

const SwapCard = ({ habit }: { habit: HabitChallenge }) => (
  <section class={css.swap}>
    <h2>🔄 {habitsText('swap')}</h2>
    <div>
      <SwapSide kind="stop" icon={<Block />} habit={habit.oldHabit} />
      <ArrowForward />
      <SwapSide kind="build" icon={<Eco />} habit={habit.newHabit} />
    </div>
  </section>
);

/**
 * Asks until the history holds 'yes' or 'no' for today. Any other status, such as the 'open' that
 * an undo sends, brings the question back.
 */
const TodayCard = observer(({ state, habit }: Props) => {
  const day = currentHabitDay(habit);
  const status = habit.checkHistory[day];
  const { busy } = state.posting;
  // The card takes the focus only when nothing else has it, so a member who is typing in a field
  // below is not pulled away. Its `tabIndex` of -1 lets code focus it without making it a stop for
  // the Tab key.
  const card = useRef<HTMLElement>(null);
  // The buttons go away with the answer, and the focus with them.
  useEffect(() => void (document.activeElement === document.body && card.current?.focus()), [status]);
  // The meter shows how far the days have run, not how many were kept: day 9 of 90 fills 10%. The
  // names in `about` are those that `checkInHabit` sends.
  return (
    <section ref={card} class={`${look.card} ${look.column} ${css.today}`} tabIndex={-1}>
      <h2>
        {habitsText('day')} {day} {habitsText('of')} {habit.totalDays}
      </h2>
      <i class={look.meter} style={{ '--v': `${(day / habit.totalDays) * 100}%`, '--c': 'var(--gold)' }} />
      {status === 'yes' ? (
        <b class={css.done}>{habitsText('done_today')}</b>
      ) : status === 'no' ? (
        <b class={css.notDone}>{habitsText('missed_today')}</b>
      ) : (
        <>
          <b>{habitsText('today_q')}</b>
          <div class={look.answers}>
            <Button class={css.yes} disabled={busy} onClick={() => void state.checkInHabit(day, 'yes')}>
              {habitsText('yes')}
            </Button>
            <Button class={css.no} disabled={busy} onClick={() => void state.checkInHabit(day, 'no')}>
              {habitsText('no')}
            </Button>
          </div>
        </>
      )}
      <OnItsWay path={checkPath} about={{ habit_id: habit.id, dayIndex: day }} />
    </section>
  );
});

/**
 * Answers through the same method as today's card, but with the earlier day's number. The second
 * button reads 'not_yet' and still sends 'no', which `checkInHabit` lets the member undo.
 */
const YesterdayPrompt = observer(({ state, day }: { state: HabitsScreenState; day: number }) => (
  <section class={css.yesterday}>
    {habitsText('yesterday_q')} ({habitsText('day')} {day})
    <div class={look.answers}>
      <Button disabled={state.posting.busy} onClick={() => void state.checkInHabit(day, 'yes')}>
        {habitsText('yes')}
      </Button>
      <Button class={css.no} disabled={state.posting.busy} onClick={() => void state.checkInHabit(day, 'no')}>
        {habitsText('not_yet')}
      </Button>
    </div>
  </section>
));

/**
 * The last figure adds the days answered with no to `habit.missed`: 2 missed and 3 answered no
 * show as 5.
 */
const Figures = ({ habit }: { habit: HabitChallenge }) => (
  <dl class={css.figures}>
    {(
      [
        ['🔥', 'streak', habit.currentStreak, '#fb923c'],
        ['🏆', 'best', habit.bestStreak, 'var(--gold)'],
        ['✅', 'success', habit.totalYes, 'var(--green)'],
        ['⏳', 'missed', habit.missed + habit.totalNo, 'var(--soft)'],
      ] as const
    ).map(([sign, key, figure, colour]) => (
      <div key={key} style={{ '--c': colour }}>
        <dd>
          <i>{sign}</i>
          {figure}
        </dd>
        <dt>{habitsText(key)}</dt>
      </div>
    ))}
  </dl>
);

/**
 * Looked up by the numbers in `habitMilestones`: a new milestone needs a colour here and a text
 * named like `m21`.
 */
const milestoneColours = { 21: '#3b82f6', 66: 'var(--violet)', 90: 'var(--gold)' };

/**
 * Goes by the best streak, so a milestone stays reached after a streak ends: with a best of 30 and
 * a current streak of 2, 21 is reached and 66 is not.
 */
const Milestones = ({ habit }: { habit: HabitChallenge }) => (
  <section class={`${look.card} ${css.milestones}`}>
    {habitMilestones.map((days) => (
      <div key={days} class={habit.bestStreak >= days ? css.reached : ''} style={{ '--c': milestoneColours[days] }}>
        <i>{days}</i>
        <b>{habitsText(`m${days}`)}</b>
        <small>{milestonePercent(days, habit)}%</small>
      </div>
    ))}
  </section>
);

const CalendarGrid = ({ habit }: { habit: HabitChallenge }) => {
  const today = currentHabitDay(habit);
  // Until then it can still be answered, and counts as missed nowhere.
  const firstOpen = openYesterday(habit) ?? today;
  // With today as day 10 and day 9 still open to an answer, an unanswered day 8 is missed, days 9
  // and 10 are open, and day 11 is ahead. Once `openYesterday` gives nothing, an unanswered day 9
  // is missed too.
  const cellOf = (day: number) => {
    const status = habit.checkHistory[day];
    // The result is also the name of the cell's class. Here 'open' covers every unanswered day up
    // to today; `isMissed` then picks out those whose time is over.
    const answer = status === 'yes' || status === 'no' ? status : day > today ? 'ahead' : 'open';
    const isMilestone = habitMilestones.some((days) => days === day);
    const isMissed = answer === 'no' || (answer === 'open' && day < firstOpen);
    // Today's mark wins over a milestone's when both fall on one day. Days without a result carry
    // their number alone.
    return (
      <li key={day} class={`${css[answer]} ${day === today ? css.now : isMilestone ? css.milestone : ''}`}>
        {day}
        {(answer === 'yes' || isMissed) && (
          <span class={look.unseen}>{habitsText(isMissed ? 'missed' : 'success')}</span>
        )}
      </li>
    );
  };
  // Places count from 0 and days from 1, as in `checkHistory`.
  return (
    <Card title={`📅 ${habitsText('grid')}`}>
      <ol class={css.grid}>{Array.from({ length: habit.totalDays }, (_, place) => cellOf(place + 1))}</ol>
    </Card>
  );
};

/**
 * A side without actions is left out, and with neither side there is no card at all, rather than
 * an empty one.
 */
const Plans = ({ habit }: { habit: HabitChallenge }) => {
  const plans = (
    [
      ['❌', 'plan_stop', habit.oldHabitActions],
      ['✅', 'plan_build', habit.newHabitActions],
    ] as const
  ).filter(([, , actions]) => actions.length);
  if (!plans.length) return null;
  return (
    <section class={`${look.card} ${look.column}`}>
      {plans.map(([sign, key, actions]) => (
        <div key={key} class={css.plan}>
          <h2>
            {sign} {habitsText(key)}
          </h2>
          <ul>
            {actions.map((action, place) => (
              <li key={place}>{action}</li>
            ))}
          </ul>
        </div>
      ))}
    </section>
  );
};

interface ReplyProps {
  reply: NonNullable<HabitChallenge['leaderReply']>;
  /** Scrolls to it when it appears. */
  isSought: boolean | undefined;
}

const MentorReplyCard = ({ reply, isSought }: ReplyProps) => {
  const card = useRef<HTMLElement>(null);
  // The empty list makes this run once, when the card first appears, which may be after the habit
  // has loaded. Later redraws don't scroll the member back to it.
  useEffect(() => void (isSought && card.current?.scrollIntoView({ block: 'center' })), []);
  // Without a name in `reply.from` the heading stands alone, with no dot after it.
  return (
    <section ref={card} class={css.reply}>
      <h2>💬 {[habitsText('from_leader'), reply.from].filter(Boolean).join(' · ')}</h2>
      <q>{reply.challenge}</q>
      <p>{reply.text}</p>
    </section>
  );
};

/**
 * The text lives in `state`, which empties it only after the server's answer, so a failed send
 * loses nothing. Text of spaces alone keeps the button disabled, as `sendHabitStruggle` would
 * ignore it.
 */
const StruggleCard = observer(({ state, habit }: Props) => (
  <section class={`${look.card} ${look.column} ${css.struggle}`}>
    {habit.lastEncouragement && <p>💪 {habit.lastEncouragement}</p>}
    <NewOnItsWay path="/v1/habits/challenge.php" text={({ challengeText }) => challengeText} />
    <Field
      label={habitsText('hard')}
      placeholder={habitsText('hard_h')}
      lines={3}
      maxLength={longestHabitText}
      value={state.struggle}
      onText={(text) => (state.struggle = text)}
    />
    <Button
      class={css.send}
      icon={<Send />}
      disabled={state.posting.busy || !state.struggle.trim()}
      onClick={() => void state.sendHabitStruggle()}
    >
      {habitsText('send')}
    </Button>
  </section>
));

/** The habit that the member is building: today's question first, then how far they have come. */
export const HabitChallengeView = observer(({ state, habit }: Props) => {
  // Asked for apart from `isFinished`, so an open yesterday is still offered below the closing
  // words of a challenge that is over.
  const yesterday = openYesterday(habit);
  return (
    <>
      <SwapCard habit={habit} />
      {isFinished(habit) ? (
        <p class={css.finished}>
          {isOwn(habit) ? habitsText('finished') : habitsText('over', { yes: habit.totalYes, days: habit.totalDays })}
        </p>
      ) : (
        <TodayCard state={state} habit={habit} />
      )}
      {yesterday && <YesterdayPrompt state={state} day={yesterday} />}
      <Figures habit={habit} />
      <Milestones habit={habit} />
      <CalendarGrid habit={habit} />
      <Plans habit={habit} />
      {habit.leaderReply && <MentorReplyCard reply={habit.leaderReply} isSought={state.page.props.atReply} />}
      <StruggleCard state={state} habit={habit} />
    </>
  );
});
