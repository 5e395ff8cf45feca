/*
 * Draws the list of trainings with a progress header on top and, where the journey names leaders,
 * a field to choose one of them. The data comes from journeyStore and is read through observer
 * components, so a new load redraws what it touches. Taps go back to JourneyScreenState, which
 * decides whether a lesson or module opens or a lock is explained. Pulling to refresh and retrying
 * after a failure run the same load.
 */
import Check from '~icons/ic/round-check';
import ChevronRight from '~icons/ic/round-chevron-right';
import Lock from '~icons/ic/round-lock';
import PlayArrow from '~icons/ic/round-play-arrow';
import School from '~icons/ic/round-school';
import { observer } from '../core/observer';
import { block } from '../core/page';
import { ContentAccessCard } from '../home/ContentAccessCard';
import { Empty, Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PullToRefresh } from '../ui/PullToRefresh';
import { parseHexColor } from '../ui/parseHexColor';
import { SelectField } from '../ui/SelectField';
import css from './JourneyScreen.module.css';
import { JourneyScreenState } from './JourneyScreen.state';
import { journeyStore, moduleDisplayTitle, type TrainingJourney, type TrainingModule } from './journey';
import { academyText as text } from './journey.texts';
import { ModuleMeter } from './ModuleMeter';

interface Props {
  state: JourneyScreenState;
}

/**
 * Without a next lesson a sentence takes the button's place: daily trainings that go on tomorrow
 * win over the plain message that all is done. Header leaves this component out when the summary
 * counts no lessons, so an empty journey is not called finished.
 */
const NextLesson = observer(({ state, journey: { next } }: Props & { journey: TrainingJourney }) =>
  next ? (
    <button type="button" class={css.next} onClick={() => void state.openLesson(next)}>
      <PlayArrow />
      <span class={look.grow}>
        <small>{text('next_up')}</small>
        <b class={look.lines}>{next.title}</b>
        <span>{next.module_title}</span>
      </span>
      <ChevronRight />
    </button>
  ) : (
    <p class={css.rest}>{text(state.goesOnTomorrow ? 'tomorrow_hint' : 'all_done')}</p>
  ),
);

const Header = observer(({ state, journey }: Props & { journey: TrainingJourney }) => {
  // The ring wants a share between 0 and 1 while percent counts to 100: 75 becomes a --part of
  // 0.75, and the label still shows 75%.
  const { lessons, completed, percent } = journey.summary;
  return (
    <section class={`${look.card} ${css.header}`}>
      <div class={look.row}>
        <div class={`${look.grow} ${css.words}`}>
          <h2>{text('sub')}</h2>
          {journey.rank_code && (
            <span class={css.rank}>
              🏅 {text('rank')}: {journey.rank_code}
            </span>
          )}
        </div>
        <div class={`${look.ring} ${css.ring}`} style={{ '--part': percent / 100 }}>
          <b>{percent}%</b>
          <small>
            {completed}/{lessons}
          </small>
        </div>
      </div>
      {journey.is_manager && <p class={look.soft}>🔓 {text('manager_note')}</p>}
      {journey.summary.lessons > 0 && <NextLesson state={state} journey={journey} />}
    </section>
  );
});

/**
 * Completion is asked first, so a finished module reads as done whatever its lock says. For an
 * open one a completed_count of 0 gives 'not_started', and 1 or more gives 'in_progress'.
 */
function statusOf(module: TrainingModule): string {
  if (module.is_complete) return `✓ ${text('done')}`;
  if (!module.is_unlocked)
    return `🔒 ${
      module.lock_reason === 'rank'
        ? text('lock_rank', { r: module.lock_text })
        : text('lock_prereq', { t: module.lock_text })
    }`;
  return text(module.completed_count ? 'in_progress' : 'not_started');
}

const ModuleCard = observer(({ state, module, place }: Props & { module: TrainingModule; place: number }) => {
  // The button stays active on a locked module, because openModule answers that tap with the
  // reason for the lock. An empty subtitle is filtered out before the join, so no separator is
  // left standing in front of the lesson count.
  const { icon, is_complete, is_unlocked, is_daily, subtitle, leader, lessons_count, completed_count } = module;
  // The step sign below follows the same order: done before open before locked. place counts from
  // 0, so the first module, when open and unfinished, shows the number 1.
  const stage = is_complete ? css.done : is_unlocked ? css.open : css.locked;
  return (
    <li class={stage} style={{ '--c': parseHexColor(module.color) }}>
      <span class={css.step}>{is_complete ? <Check /> : is_unlocked ? place + 1 : <Lock />}</span>
      <button type="button" class={css.module} onClick={() => void state.openModule(module)}>
        <span class={look.row}>
          <span class={look.tile}>{icon}</span>
          <span class={look.grow}>
            <b class={look.lines}>{moduleDisplayTitle(module)}</b>
            <small>
              {[subtitle, text(is_daily ? 'days' : 'lessons', { n: lessons_count })].filter(Boolean).join(' · ')}
            </small>
          </span>
        </span>
        {leader && <small>👤 {leader}</small>}
        {is_daily && <span class={css.daily}>📅 {text('daily_badge')}</span>}
        <ModuleMeter module={module} />
        <span class={css.status}>
          <span>{statusOf(module)}</span>
          <span>
            {completed_count}/{lessons_count}
          </span>
        </span>
      </button>
    </li>
  );
});

/** The member's way through the trainings: the body of its own page, and of the library's first tab. */
export const JourneyScreen = block(JourneyScreenState, ({ state }) => {
  const { journey } = state;
  // load is taken off its object and handed on as a bare function, so it has to work without a
  // receiver. The leader field further down deals in strings: '0' stands for the dash, and a
  // choice such as '12' goes back through Number before it reaches the store.
  const { loading, load } = journeyStore.server;
  return (
    <PullToRefresh refresh={load}>
      <div class={`${look.part} ${css.part}`}>
        <Loaded of={loading} retry={load}>
          {journey && (
            <>
              <Header state={state} journey={journey} />
              {journey.is_manager && <ContentAccessCard area="academy" />}
              {!journey.modules.length && <Empty icon={<School />} title={text('empty')} />}
              <ol class={css.modules}>
                {journey.modules.map((module, place) => (
                  <ModuleCard key={module.id} state={state} module={module} place={place} />
                ))}
              </ol>
              {journey.leaders.length > 0 && (
                <SelectField
                  label={text('of_leaders')}
                  options={[['0', '–'], ...journey.leaders.map(({ id, name }) => [String(id), name] as const)]}
                  value={String(journeyStore.leader)}
                  onValue={(id) => state.chooseLeader(Number(id))}
                />
              )}
            </>
          )}
        </Loaded>
      </div>
    </PullToRefresh>
  );
});
