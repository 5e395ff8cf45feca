/*
 * Draws the home's recognition strip: a heading, one performer's card at a time and, when the list
 * is empty, a button that leads to the daily report. The strip held by the state decides which
 * entry is shown and which comes next, and the card derives its colour, photos and achievements
 * from that entry. Applause and sharing go back to the state, while the heading and the card open
 * the wall and the full-screen button opens the celebration card.
 */
import Assignment from '~icons/ic/round-assignment';
import Chevron from '~icons/ic/round-chevron-right';
import Trophy from '~icons/ic/round-emoji-events';
import Heart from '~icons/ic/round-favorite';
import Fullscreen from '~icons/ic/round-fullscreen';
import Share from '~icons/ic/round-share';
import { formatDollars } from '../../common/money';
import { wordsOfRole } from '../../common/roles';
import { apiClient } from '../core/api';
import { textOf } from '../core/language';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { Button } from '../ui/Button';
import look from '../ui/look.module.css';
import { buttonNames } from './HomeScreen.texts';
import { homeText } from './home.texts';
import css from './RecognitionChannel.module.css';
import type { RecognitionChannelState } from './RecognitionChannel.state';
import {
  type RecognitionEntry,
  recognitionEntryInitial,
  recognitionEntryPhotoUrl,
  type ScoreBreakdown,
} from './recognition';
import { Dots, Pictures, StripBody, StripCard, StripHead } from './StripCard';
import strips from './StripCard.module.css';
import { stripText } from './strips.texts';

/**
 * Keys are in lower case, as the lookup lowers the entry's medal first.
 */
const medalColors: Record<string, string> = { gold: '#ffd966', silver: '#0ea5e9', bronze: '#facc15' };
/**
 * A medal of 'Gold' is looked up as 'gold' and gives #ffd966; a missing or unlisted medal finds
 * nothing and gets #a78bfa.
 */
const medalColor = (entry: RecognitionEntry) => medalColors[entry.medal?.toLowerCase() ?? ''] ?? '#a78bfa';

/**
 * The order of these keys is the order of the chips on the card. A part of the breakdown without a
 * sign here is not shown there, so a new kind of achievement needs an entry in this table.
 */
const achievementSigns: Partial<Record<keyof ScoreBreakdown, string>> = {
  new_prospects: '🎯 ',
  new_ibos: '🤝 ',
  reports: '📝 ',
  presentations: '🎤 ',
  invitations: '✉️ ',
  followups: '📞 ',
  events: '🎉 ',
  todos: '✅ ',
  habits: '🌱 ',
  sales: '💰 ',
};
/**
 * Parts that count nothing are left out: with reports 2, events 0 and habits 1 the result is
 * reports, then habits. A part that is undefined fails the comparison too and drops out the same
 * way.
 */
const recognitionAchievements = ({ breakdown }: RecognitionEntry) =>
  Object.entries(achievementSigns)
    .map(([name, sign]) => ({ name, sign, count: breakdown[name as keyof ScoreBreakdown] }))
    .filter(({ count }) => count > 0);

/**
 * Colour and wording are settled before the push, so the celebration opens with the medal colour
 * of the strip and in the language of that moment.
 */
const openCelebration = (entry: RecognitionEntry) =>
  navigator.push('home/CelebrationCard', {
    entry,
    colour: medalColor(entry),
    headline: homeText('recCongrats'),
    points: homeText('recPts'),
  });
const openWall = () => navigator.push('home/RecognitionWallPage');

/** The day's best performers, one at a time. */
export const RecognitionChannel = observer(({ state }: { state: RecognitionChannelState }) => {
  const { strip } = state;
  // Can be missing when the strip has nothing to show, hence the test before the card is made.
  const entry = strip.shown;
  // The photo hint stands after the card and not inside it, so a tap on it leads to the profile
  // and not to the wall. The report action is passed as a bare method, which works because the
  // state binds its methods.
  return (
    <section>
      <StripHead
        mark={<span class={css.mark} />}
        title={homeText('recognitionChannel')}
        icon={<Chevron />}
        open={openWall}
      />
      <StripBody strip={strip} height="clamp(420px, 68svh, 640px)" empty={<NobodyYet report={state.openDailyReport} />}>
        {entry && (
          <StripCard strip={strip} label={homeText('recognitionChannel')} open={openWall}>
            <Performer state={state} entry={entry} />
          </StripCard>
        )}
        {state.wantsMyPhoto && (
          <button type="button" class={css.hint} onClick={() => void navigator.push('account/EditProfileScreen')}>
            {homeText('recUploadPhoto')} <Chevron />
          </button>
        )}
      </StripBody>
    </section>
  );
});

/**
 * Reads applauding and achievementText as it draws, so the busy button and the late words for
 * screen readers belong to this component and not to the channel around it.
 */
const Performer = observer(({ state, entry }: { state: RecognitionChannelState; entry: RecognitionEntry }) => {
  const { strip } = state;
  // While the strip is out of sight this is false, and Pictures is given no next photo; the
  // successor's picture is asked for once the strip can be seen.
  const upcoming = strip.inSight && strip.upcoming;
  const achievements = recognitionAchievements(entry);
  // The chip over the face counts from one, so index 0 among 5 items reads 1 / 5. An empty label,
  // like a missing one, gives way to the general title. Sales are written as dollars and the other
  // achievements as bare counts; their names are for screen readers and stay blank until the texts
  // have been loaded.
  return (
    <div class={css.performer} style={{ '--c': medalColor(entry) }}>
      <div class={css.face}>
        <span class={css.initial}>{recognitionEntryInitial(entry)}</span>
        <Pictures
          now={recognitionEntryPhotoUrl(entry)}
          next={upcoming ? recognitionEntryPhotoUrl(upcoming) : ''}
          class={css.photo}
        />
        <div class={css.top}>
          <span class={strips.tag}>
            <Trophy /> {(entry.label || stripText('topPerformer')).toUpperCase()}
          </span>
          <span class={strips.chip}>
            {state.dayText} · {strip.index + 1} / {strip.items.length}
          </span>
        </div>
      </div>
      <div class={css.words}>
        <p class={css.congrats}>🎉 {homeText('recCongrats')}</p>
        <span class={strips.tag}>{stripText('rank', { n: entry.rank })}</span>
        <h3 class={look.lines}>{entry.full_name}</h3>
        <p class={css.points}>
          <span class={strips.chip}>{textOf(wordsOfRole(entry.role))}</span> {entry.score} {homeText('recPts')}
        </p>
        {achievements.length > 0 && (
          <div class={css.achievements}>
            {achievements.map(({ name, sign, count }) => (
              <span key={name} class={strips.chip}>
                {sign + (name === 'sales' ? formatDollars(count) : count)}{' '}
                <span class={look.unseen}>{state.achievementText?.any(name)}</span>
              </span>
            ))}
          </div>
        )}
        <div class={css.buttons}>
          <Button
            class={css.applaud}
            icon={<Heart />}
            busy={state.applauding.has(entry.user_id)}
            onClick={() => void state.applaud(entry)}
          >
            {homeText('applaud')}
          </Button>
          <button
            type="button"
            class={css.round}
            aria-label={buttonNames('fullScreen')}
            onClick={() => void openCelebration(entry)}
          >
            <Fullscreen />
          </button>
          <button
            type="button"
            class={css.round}
            aria-label={homeText('share')}
            onClick={() => void state.share(entry)}
          >
            <Share />
          </button>
        </div>
        <Dots strip={strip} />
      </div>
    </div>
  );
});

/**
 * Stands in for the card when the list is empty. The whole block is one button, so a tap on the
 * hint counts as much as one on the line about reporting. Trainees read a hint of their own.
 */
const NobodyYet = observer(({ report }: { report: () => unknown }) => (
  <button type="button" class={css.nobody} onClick={() => void report()}>
    <Trophy />
    <b>{stripText('nobody')}</b>
    <span>{stripText(apiClient.role === 'trainee' ? 'nobodyTraineeHint' : 'nobodyHint')}</span>
    <span class={css.report}>
      <Assignment /> {stripText('reportNow')}
    </span>
  </button>
));
