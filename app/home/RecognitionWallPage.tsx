/*
 * Draws the recognition wall for one period: the first entry as a large champion card, the others
 * as smaller cards, and an invitation to further work below them. The page state owns the ranking;
 * the pills replace it through select, while refresh and retry load the current one again. The
 * name of the period is worked out once at the top and passed down to the cards. On a smaller card
 * the face opens the celebration, and an entry with a handle also links to a profile page on the
 * server.
 */
import Trophy from '~icons/ic/outline-emoji-events';
import Star from '~icons/ic/round-star';
import TrendingUp from '~icons/ic/round-trending-up';
import Crown from '~icons/ic/round-workspace-premium';
import { formatDollars } from '../../common/money';
import { wordsOfRole } from '../../common/roles';
import { apiClient, serverRootUrl } from '../core/api';
import { appLanguage, textOf } from '../core/language';
import { smallPictureUrl } from '../core/media';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { openLink } from '../platform/links';
import { Button } from '../ui/Button';
import { Empty, Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { Picture } from '../ui/Picture';
import { Pills } from '../ui/Pills';
import { RefreshButton } from '../ui/RefreshButton';
import { achievementText } from './achievements.texts';
import { buttonNames } from './HomeScreen.texts';
import { homeText } from './home.texts';
import css from './RecognitionWallPage.module.css';
import { RecognitionWallPageState } from './RecognitionWallPage.state';
import { wallText as text } from './RecognitionWallPage.texts';
import { dayText, type RecognitionEntry, recognitionEntryInitial, recognitionEntryPhotoUrl } from './recognition';
import { stripText } from './strips.texts';

/**
 * The order here is the order of the pills. Each name is at once the period that select takes and
 * a key of the wall's texts, so a new period needs an entry in both places.
 */
const periods = ['day', 'week', 'month', 'year'] as const;
/**
 * The day is absent on purpose of the type: its name depends on which day the ranking covers, so
 * the page must treat it apart before looking in here.
 */
const wholePeriods = { week: 'wholeWeek', month: 'wholeMonth', year: 'wholeYear' } as const;

/**
 * Silver differs from the strip's #0ea5e9, so joining the two tables would change a colour on one
 * of the screens.
 */
const medalColors: Record<string, string> = { gold: '#ffd966', silver: '#22d3ee', bronze: '#facc15' };
/**
 * The medal is lowered before the lookup, and an entry without a listed medal gets #a78bfa.
 */
const wallMedalColor = (entry: RecognitionEntry) => medalColors[entry.medal?.toLowerCase() ?? ''] ?? '#a78bfa';

/** The organisation's ranking in a day, a week, a month or a year. */
export default screen(RecognitionWallPageState, ({ state }) => {
  // Read afresh at each drawing, so the load handlers below belong to the ranking on show and not
  // to one that a pill has replaced.
  const { ranking } = state;
  const { entries, loading } = ranking;
  // A week becomes the key wholeWeek and reads 'This Week' in English. A day is named from the
  // ranking's own date, which need not be today's.
  const period = ranking.period === 'day' ? dayText(ranking.day) : text(wholePeriods[ranking.period]);
  // The champion is whoever stands first in the list, whatever the entry's rank says, so the
  // entries must arrive in order. An empty list leaves champion undefined, and that is what
  // selects the empty view.
  const [champion, ...others] = entries;
  // The load method is handed over without its object, which Ranking's autoBind allows. The
  // children of Loaded are built even when the list is empty, so champion is tested once more
  // before its card is made.
  return (
    <PageFrame
      title={text('title')}
      subtitle={text('subtitle')}
      actions={<RefreshButton of={loading} load={ranking.load} />}
      refresh={ranking.load}
    >
      <Pills options={periods.map((key) => [key, text(key)] as const)} value={ranking.period} onValue={state.select} />
      <Loaded
        of={loading}
        retry={ranking.load}
        isEmpty={!champion}
        empty={<Empty icon={<Trophy />} title={text('empty')} text={text('emptyHint', { period })} />}
      >
        {champion && <ChampionCard entry={champion} period={period} />}
        <h2 class={look.title}>{text('wall')}</h2>
        {others.map((entry) => (
          <EntryCard key={entry.user_id} entry={entry} period={period} />
        ))}
        <div class={`${look.card} ${css.invitation}`}>
          <h3>{text('next')}</h3>
          <p>{apiClient.role === 'trainee' ? stripText('nobodyTraineeHint') : text('nextHint')}</p>
          <Button kind="primary" onClick={() => void navigator.push('growth/GoalsScreen')}>
            {text('goals')}
          </Button>
          <Button kind="outline" onClick={() => state.page.close()}>
            {text('back')}
          </Button>
        </div>
      </Loaded>
    </PageFrame>
  );
});

/** The member's photo over the initial, which shows until it has loaded and when it cannot. */
const Face = ({ entry, size }: { entry: RecognitionEntry; size: number }) => (
  <span class={css.face} style={{ width: `${size}px`, height: `${size}px`, fontSize: `${size * 0.42}px` }}>
    {recognitionEntryInitial(entry)}
    <Picture src={smallPictureUrl(recognitionEntryPhotoUrl(entry), size)} />
  </span>
);

/**
 * Just a null or missing label falls back to the word for champion. The two chips set their own
 * --c, which overrides the medal colour of the article for their content. At size 208 the initial
 * behind the photo is 208 × 0.42 = 87.36px high.
 */
const ChampionCard = ({ entry, period }: { entry: RecognitionEntry; period: string }) => (
  <article class={css.champion} style={{ '--c': wallMedalColor(entry) }}>
    <span class={css.sweep} />
    <Crown class={css.crown} />
    <Face entry={entry} size={208} />
    <b class={css.label}>{(entry.label ?? text('champion')).toUpperCase()}</b>
    <h2 class={look.lines}>{entry.full_name}</h2>
    <p>{period.toUpperCase()}</p>
    <div class={css.chips}>
      <span style={{ '--c': '#34d399' }}>
        <TrendingUp /> {text('points', { n: entry.score })}
      </span>
      <span style={{ '--c': '#ffd966' }}>
        <Trophy /> #{entry.rank}
      </span>
    </div>
  </article>
);

/**
 * Passes on the wall's medal colour, so the celebration matches the card that was tapped. The
 * result of the push is discarded, as the click has no use for it.
 */
function celebrate(entry: RecognitionEntry) {
  void navigator.push('home/CelebrationCard', {
    entry,
    colour: wallMedalColor(entry),
    headline: homeText('recCongrats'),
    points: homeText('recPts'),
  });
}

/**
 * Shows one entry below the champion. Its parts fall away separately: the star without a medal,
 * the chips without countable work and the profile button without a handle.
 */
const EntryCard = observer(({ entry, period }: { entry: RecognitionEntry; period: string }) => {
  const { reports, presentations, sales, new_ibos, penalty } = entry.breakdown;
  // Built in full and filtered by count while drawing, so this order is the order on the card. The
  // colour also serves as the key of the chip, which means a new chip needs a colour that none of
  // the others has. The unverified one carries no name because its visible text already holds the
  // word.
  const chips = [
    { count: reports, text: `📊 ${reports}`, name: achievementText('reports'), color: '#60a5fa' },
    { count: presentations, text: `🎤 ${presentations}`, name: achievementText('presentations'), color: '#a78bfa' },
    { count: sales, text: `💰 ${formatDollars(sales)}`, name: achievementText('sales'), color: '#34d399' },
    { count: new_ibos, text: `👥 ${new_ibos}`, name: achievementText('new_ibos'), color: '#ffd966' },
    {
      count: entry.breakdown.unverified,
      text: `🔍 ${entry.breakdown.unverified} ${text('unverified')}`,
      color: '#22d3ee',
    },
    { count: penalty, text: `⛔ −${penalty}`, name: achievementText('penalty'), color: '#f87171' },
  ];
  // Reports, presentations, sales or unverified work bring up the row of chips. New IBOs and
  // penalties join the row but do not bring it up by themselves.
  const worthShowing = reports > 0 || presentations > 0 || sales > 0 || entry.breakdown.unverified > 0;
  // The bar follows the rank, not the score. It is full at rank 1 and loses 0.15 with each further
  // rank: 0.85 at rank 2 and 0.4 at rank 5. Rank 6 would come to 0.25 and is held at 0.3, so the
  // bar does not vanish far down the list; the upper limit keeps a rank below 1 from overfilling
  // it.
  const progress = Math.min(1, Math.max(0.3, 1 - (entry.rank - 1) * 0.15));
  // Inside the map over the chips, text is the chip's own string and hides the lookup function of
  // that name, so a translated word has to be put into the list above. The label of the photo
  // button includes the member's name, which tells the buttons of several cards apart for screen
  // readers. The profile link carries the app's language code.
  return (
    <article class={`${look.card} ${css.entry}`} style={{ '--c': wallMedalColor(entry) }}>
      <div class={look.row}>
        <button
          type="button"
          class={css.withStar}
          aria-label={`${buttonNames('fullScreen')}: ${entry.full_name}`}
          onClick={() => celebrate(entry)}
        >
          <Face entry={entry} size={60} />
          {entry.medal && <Star />}
        </button>
        <div class={look.grow}>
          <h3 class={look.lines}>{entry.full_name}</h3>
          <b class={css.rank}>
            {stripText('rank', { n: entry.rank })} · {textOf(wordsOfRole(entry.role))}
          </b>
          <p class={`${look.lines} ${css.award}`}>{entry.label ?? stripText('topPerformer')}</p>
        </div>
      </div>
      <div class={css.score}>
        <span>{text('score')}</span>
        <b>{text('points', { n: entry.score })}</b>
        <i style={{ '--part': progress }} />
      </div>
      {worthShowing && (
        <div class={css.chips}>
          {chips
            .filter(({ count }) => count > 0)
            .map(({ text, name, color }) => (
              <span key={color} style={{ '--c': color }}>
                {text} <span class={look.unseen}>{name}</span>
              </span>
            ))}
        </div>
      )}
      <div class={css.periodLine}>
        <span>{text('period')}</span>
        <span>{period}</span>
      </div>
      {entry.handle && (
        <Button
          class={css.profile}
          onClick={() => openLink(`${serverRootUrl()}/u/${entry.handle}?lang=${appLanguage.code}`)}
        >
          {text('profile')}
        </Button>
      )}
    </article>
  );
});
