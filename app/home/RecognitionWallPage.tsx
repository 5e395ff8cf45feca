import { observer } from 'mobx-react-lite';
import Trophy from '~icons/ic/outline-emoji-events';
import Star from '~icons/ic/round-star';
import TrendingUp from '~icons/ic/round-trending-up';
import Crown from '~icons/ic/round-workspace-premium';
import { Button } from '../core/Button';
import { Empty, Loaded } from '../core/Loaded';
import { say } from '../core/language';
import look from '../core/look.module.css';
import { navigator } from '../core/navigator';
import { PageFrame } from '../core/PageFrame';
import { Picture } from '../core/Picture';
import { Pills } from '../core/Pills';
import { screen } from '../core/page';
import { RefreshButton } from '../core/RefreshButton';
import { showFloatingSnack } from '../core/snack';
import { homeText } from './home.texts';
import css from './RecognitionWallPage.module.css';
import { RecognitionWallPageState } from './RecognitionWallPage.state';
import {
  type RecognitionEntry,
  type RecognitionPeriod,
  recognitionEntryInitial,
  recognitionEntryPhotoUrl,
} from './recognition';

const periods: Record<RecognitionPeriod, { short: string; long: string }> = {
  day: { short: '24h', long: 'Last 24 Hours' },
  week: { short: 'Week', long: 'This Week' },
  month: { short: 'Month', long: 'This Month' },
  year: { short: 'Year', long: 'This Year' },
};

const unverified = { am: 'ያልተረጋገጠ', en: 'unverified', om: 'hin mirkanoofne', ti: 'ዘይተረጋገጸ' };

const medalColors: Record<string, string> = { gold: '#ffd966', silver: '#22d3ee', bronze: '#facc15' };
const wallMedalColor = (entry: RecognitionEntry) => medalColors[entry.medal?.toLowerCase() ?? ''] ?? '#a78bfa';

const showRecognitionSnack = (message: string) => showFloatingSnack(message, { seconds: 2, gold: true });

/** The organisation's ranking in a day, a week, a month or a year. Its words are English in every language. */
export default screen(RecognitionWallPageState, ({ state }) => {
  const { ranking } = state;
  const { entries, loading } = ranking;
  const period = periods[ranking.period].long;
  const [champion, ...others] = entries;
  return (
    <PageFrame
      title="Hall of Fame"
      subtitle="EXECUTIVE RECOGNITION"
      actions={<RefreshButton of={loading} load={ranking.load} />}
      refresh={ranking.load}
    >
      <Pills
        options={Object.entries(periods).map(([key, { short }]) => [key as RecognitionPeriod, short] as const)}
        value={ranking.period}
        onValue={state.select}
      />
      <Loaded
        of={loading}
        retry={ranking.load}
        isEmpty={!champion}
        empty={
          <Empty
            icon={<Trophy />}
            title="NO RANKINGS YET"
            text={`No performance data for ${period}.\nStart reporting to appear on the wall.`}
          />
        }
      >
        {champion && <ChampionCard entry={champion} period={period} />}
        <h2 class={look.title}>RECOGNITION WALL</h2>
        {others.map((entry) => (
          <EntryCard key={entry.user_id} entry={entry} period={period} />
        ))}
        <div class={`${look.card} ${css.invitation}`}>
          <h3>Your Name Here Next?</h3>
          <p>
            The Central Matrix evaluates mission accomplishments in real time. Submit daily reports, log prospects, and
            close sales to qualify for executive recognition.
          </p>
          <Button
            kind="primary"
            onClick={() => {
              showRecognitionSnack('🎯 Update Goals — next step');
              void navigator.push('growth/GoalsScreen');
            }}
          >
            UPDATE MY GOALS
          </Button>
          <Button kind="outline" onClick={() => state.page.close()}>
            BACK TO DASHBOARD
          </Button>
        </div>
      </Loaded>
    </PageFrame>
  );
});

/** The member's photo over the initial, which shows until it has loaded and when it cannot. */
const Face = ({ entry, size }: { entry: RecognitionEntry; size: number }) => (
  <span class={css.face} style={{ width: size, height: size, fontSize: size * 0.42 }}>
    {recognitionEntryInitial(entry)}
    <Picture src={recognitionEntryPhotoUrl(entry)} />
  </span>
);

const ChampionCard = ({ entry, period }: { entry: RecognitionEntry; period: string }) => (
  <article class={css.champion} style={{ '--c': wallMedalColor(entry) }}>
    <span class={css.sweep} />
    <Crown class={css.crown} />
    <Face entry={entry} size={208} />
    <b class={css.label}>{(entry.label ?? 'Champion').toUpperCase()}</b>
    <h2 class={look.lines}>{entry.full_name}</h2>
    <p>{period.toUpperCase()}</p>
    <div class={css.chips}>
      <span style={{ '--c': '#34d399' }}>
        <TrendingUp /> {entry.score} PTS
      </span>
      <span style={{ '--c': '#ffd966' }}>
        <Trophy /> #{entry.rank}
      </span>
    </div>
  </article>
);

function showMember(entry: RecognitionEntry) {
  showRecognitionSnack(`👤 ${entry.full_name} — profile`);
  void navigator.push('home/CelebrationCard', {
    entry,
    colour: wallMedalColor(entry),
    headline: homeText('recCongrats'),
    points: homeText('recPts'),
  });
}

const EntryCard = observer(({ entry, period }: { entry: RecognitionEntry; period: string }) => {
  const { reports, presentations, sales, new_ibos, penalty } = entry.breakdown;
  const chips = [
    { count: reports, text: `📊 ${reports}`, color: '#60a5fa' },
    { count: presentations, text: `🎤 ${presentations}`, color: '#a78bfa' },
    { count: sales, text: `💰 ${sales}`, color: '#34d399' },
    { count: new_ibos, text: `👥 ${new_ibos}`, color: '#ffd966' },
    {
      count: entry.breakdown.unverified,
      text: `🔍 ${entry.breakdown.unverified} ${say(unverified)}`,
      color: '#22d3ee',
    },
    { count: penalty, text: `⛔ −${penalty}`, color: '#f87171' },
  ];
  const worthShowing = reports > 0 || presentations > 0 || sales > 0 || entry.breakdown.unverified > 0;
  const progress = Math.min(1, Math.max(0.3, 1 - (entry.rank - 1) * 0.15));
  return (
    <article class={`${look.card} ${css.entry}`} style={{ '--c': wallMedalColor(entry) }}>
      <div class={look.row}>
        <span class={css.withStar}>
          <Face entry={entry} size={60} />
          {entry.medal && <Star />}
        </span>
        <div class={look.grow}>
          <h3 class={look.lines}>{entry.full_name}</h3>
          <b class={css.rank}>
            RANK #{entry.rank} · {entry.role.replaceAll('_', ' ').toUpperCase()}
          </b>
          <p class={`${look.lines} ${css.award}`}>{entry.label ?? 'Top Performer'}</p>
        </div>
      </div>
      <div class={css.score}>
        <span>EXCELLENCE SCORE</span>
        <b>{entry.score} PTS</b>
        <i style={{ '--part': progress }} />
      </div>
      {worthShowing && (
        <div class={css.chips}>
          {chips
            .filter(({ count }) => count > 0)
            .map(({ text, color }) => (
              <span key={color} style={{ '--c': color }}>
                {text}
              </span>
            ))}
        </div>
      )}
      <div class={css.periodLine}>
        <span>PERIOD</span>
        <span>{period}</span>
      </div>
      <Button class={css.profile} onClick={() => showMember(entry)}>
        VIEW FULL PROFILE
      </Button>
    </article>
  );
});
