/*
 * Draws two sections of the home: one card for each row in `state.legRows`, and one card for the
 * trainees, which is addressed as leg 5. Both are built on LegCard, LegPicture and InvitationLink
 * and take their numbers from the same HomeScreenState. The cards are there before the load is
 * done: most numbers pass through `figureText` together with `stats`, and chips that would mislead
 * without real figures wait for `stats.done`.
 */
import type { ComponentChildren } from 'preact';
import Groups from '~icons/ic/round-groups';
import Leaderboard from '~icons/ic/round-leaderboard';
import Payments from '~icons/ic/round-payments';
import PersonAdd from '~icons/ic/round-person-add';
import PhotoCamera from '~icons/ic/round-photo-camera';
import School from '~icons/ic/round-school';
import Settings from '~icons/ic/round-settings';
import { formatThousands } from '../../common/money';
import { legStatus } from '../../common/network/legScore';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import type { PlainScreen } from '../core/screens';
import { scoreText } from '../network/averages';
import { InvitationLink } from '../network/InvitationLink';
import { LegFace } from '../network/LegBadge';
import { LegCard } from '../network/LegCard';
import look from '../ui/look.module.css';
import { Fitted, figureText } from './Figure';
import type { HomeScreenState } from './HomeScreen.state';
import home from './home.module.css';
import { homeText } from './home.texts';
import type { LegRow } from './legs';
import css from './NetworkLegs.module.css';

interface Props {
  state: HomeScreenState;
}

/**
 * The keys are the results of `legStatus`, which HomeLeg also uses as keys for `homeText`. A new
 * status needs a colour here and a word there.
 */
const statusColors = { good: '#10b981', fair: '#d4af37', low: '#fb923c' };

/**
 * The number tells the settings screen which leg is meant: the id of a row, 5 for the trainees, or
 * 1 from the heading above the legs.
 */
const openLegSettings = (leg: number) => void navigator.push('network/LegSettingsScreen', { leg });

const SettingsButton = ({ leg }: { leg: number }) => (
  <button type="button" class={look.tool} aria-label={homeText('legSettings')} onClick={() => openLegSettings(leg)}>
    <Settings />
  </button>
);

/**
 * The screen is pushed without parameters, so `opens` must name one that can do without them.
 */
const ReportButton = observer(({ opens }: { opens: PlainScreen }) => (
  <button type="button" class={css.report} onClick={() => void navigator.push(opens)}>
    <Leaderboard /> {homeText('report')}
  </button>
));

/** A leg's or the hub's picture, which leads to its settings; `children` stand in for the letter. */
const LegPicture = ({ leg, children }: { leg: number; children?: ComponentChildren }) => (
  <button type="button" class={css.picture} aria-label={homeText('legSettings')} onClick={() => openLegSettings(leg)}>
    <LegFace leg={leg} size={52}>
      {children}
    </LegFace>
    <i>
      <PhotoCamera />
    </i>
  </button>
);

/**
 * The card leads to the leg's report, while its picture leads to the leg's settings. Member count
 * and the four figures are drawn from the start; leaders, rank and status come with `stats.done`.
 */
const HomeLeg = observer(({ state, row }: Props & { row: LegRow }) => {
  const { stats } = state;
  const figure = (value: number) => figureText(stats, formatThousands(value));
  // False means no chip. The score is tested against `undefined`, not for truth, so a leg with 3
  // members and a score of 0 is still rated, while a leg without members is not.
  const status = row.members > 0 && row.score !== undefined && legStatus(row.score);
  // An empty description leaves out its paragraph. A missing score draws the meter at 0%, but
  // `scoreText` gets the `undefined` itself and can word it differently from a real 0; a score of
  // 73 sets the meter to 73%.
  return (
    <LegCard
      leg={row.id}
      onClick={() => state.openLegReport(row)}
      picture={<LegPicture leg={row.id} />}
      about={row.description && <p>{row.description}</p>}
      end={<Groups />}
    >
      <div class={css.chips}>
        <span>{homeText('members', { n: figure(row.members) })}</span>
        {stats.done && (
          <>
            {row.leaders > 0 && (
              <span>
                {homeText('leaders')} {figure(row.leaders)}
              </span>
            )}
            <span>{row.rank}</span>
            {status && (
              <span class={css.status} style={{ '--c': statusColors[status] }}>
                {homeText(status)}
              </span>
            )}
          </>
        )}
      </div>
      <div class={`${home.figures} ${css.figures}`}>
        <div>
          <Groups />
          <b>{figure(row.ibo)}</b>
          <small>IBO</small>
        </div>
        <div>
          <PersonAdd />
          <Fitted room={62}>{figure(row.prospects)}</Fitted>
          <small>{homeText('prospects')}</small>
        </div>
        <div>
          <School />
          <b>{figure(row.trainees)}</b>
          <small>{homeText('trainees')}</small>
        </div>
        <div>
          <Payments />
          <Fitted room={62}>{figure(row.sales)}</Fitted>
          <small>{homeText('sales')}</small>
        </div>
      </div>
      <div class={css.progress}>
        <i class={look.meter} style={{ '--v': `${row.score ?? 0}%` }} />
        {figureText(stats, scoreText(row.score))}
      </div>
      <InvitationLink leg={row.id} code={row.ref} />
    </LegCard>
  );
});

/**
 * The button for members in no leg is there only when the count is above 0, so its number needs no
 * `figureText`. The heading's settings button opens at leg 1, and each picture at its own leg.
 */
export const NetworkLegs = observer(({ state }: Props) => (
  <section class={css.section}>
    <div class={home.head}>
      <h2 class={`${look.title} ${look.grow}`}>{homeText('myNetworkLegs')}</h2>
      <ReportButton opens="team_reports/FourLegsReportScreen" />
      <SettingsButton leg={1} />
    </div>
    {state.legRows.map((row) => (
      <HomeLeg key={row.id} state={state} row={row} />
    ))}
    {state.networkStats.inNoLeg > 0 && (
      <button type="button" class={css.nowhere} onClick={state.openInNoLeg}>
        <Groups />
        {homeText('inNoLeg', { n: formatThousands(state.networkStats.inNoLeg) })}
      </button>
    )}
  </section>
));

export const TraineeHub = observer(({ state }: Props) => {
  const { stats } = state;
  // `trainee` counts the active ones only, so the total has to be added up: 12 active and 5
  // inactive show as 17 in the picture.
  const { trainee: active, traineeInactive: inactive } = state.networkStats;
  // Built once because it appears twice, in the line under the total and in the chip.
  const waiting = `${figureText(stats, formatThousands(inactive))} ${homeText('inactive')}`;
  // The chip waits for `stats.done`; otherwise a count that hasn't been loaded yet could be
  // announced as everyone being active. After that, 5 inactive give the gold chip with the waiting
  // text, and 0 gives the green one.
  return (
    <section class={css.section}>
      <div class={home.head}>
        <h2 class={`${look.title} ${look.grow}`}>{homeText('traineeModule')}</h2>
        <ReportButton opens="team_reports/TraineeHubReportScreen" />
        <SettingsButton leg={5} />
      </div>
      <LegCard
        leg={5}
        onClick={() => navigator.push('network/MyTraineesScreen')}
        picture={
          <LegPicture leg={5}>
            <Fitted room={42} size={20}>
              {figureText(stats, String(active + inactive))}
            </Fitted>
          </LegPicture>
        }
        about={
          <>
            <small class={css.total}>{homeText('totalTrainees')}</small>
            <p>
              {figureText(stats, formatThousands(active))} {homeText('active')} ·{' '}
              <span class={css.waiting}>{waiting}</span>
            </p>
          </>
        }
      >
        {stats.done && (
          <div class={css.chips}>
            <span class={css.status} style={{ '--c': inactive ? '#d4af37' : '#10b981' }}>
              {inactive ? waiting : homeText('allActive')}
            </span>
          </div>
        )}
        <InvitationLink leg={5} />
      </LegCard>
    </section>
  );
});
