import EventIcon from '~icons/ic/round-event';
import Groups from '~icons/ic/round-groups';
import PersonAdd from '~icons/ic/round-person-add';
import Phone from '~icons/ic/round-phone';
import PhoneMissed from '~icons/ic/round-phone-missed';
import TaskAlt from '~icons/ic/round-task-alt';
import TimerOff from '~icons/ic/round-timer-off';
import Verified from '~icons/ic/round-verified';
import { formatThousands } from '../../../common/money';
import { StatTile, StatTiles } from '../StatTile';
import { legText } from './legReport.texts';
import type { TeamStats } from './teamRecords';

/** Each has its colour, the same on every screen. */
const figures = {
  members: [Groups, '#d4af37', 'members', ({ members }: TeamStats) => formatThousands(members)],
  prospects: [PersonAdd, '#0ea5e9', 'prospects', ({ prospects }: TeamStats) => formatThousands(prospects)],
  called: [Phone, '#10b981', 'called', ({ called_total }: TeamStats) => formatThousands(called_total)],
  callRate: [Phone, '#10b981', 'called', ({ call_rate }: TeamStats) => `${call_rate}%`],
  joined: [Verified, '#8b5cf6', 'joined', ({ joined }: TeamStats) => formatThousands(joined)],
  reportRate: [TaskAlt, '#d4af37', 'reports', ({ report_rate, rated }: TeamStats) => (rated ? `${report_rate}%` : '—')],
  reporters: [
    TaskAlt,
    '#d4af37',
    'reports_7d',
    ({ reporters_7d, rated }: TeamStats) =>
      rated ? `${formatThousands(reporters_7d)}/${formatThousands(rated)}` : '—',
  ],
  today: [EventIcon, '#f97316', 'appointments_today', (stats: TeamStats) => formatThousands(stats.appointments_today)],
  waiting: [PhoneMissed, '#ef4444', 'uncalled_over_3d', (stats: TeamStats) => formatThousands(stats.uncalled_over_3d)],
  late: [TimerOff, '#ef4444', 'overdue_followups', (stats: TeamStats) => formatThousands(stats.overdue_followups)],
} as const;
type Figure = keyof typeof figures;

/** All that there is to know of a team. */
export const ofTeam: readonly Figure[] = [
  'members',
  'prospects',
  'callRate',
  'joined',
  'reporters',
  'today',
  'waiting',
  'late',
];

interface Props {
  stats: TeamStats;
  show: readonly Figure[];
  /** Without icons, where there is little room. */
  plain?: boolean;
}

export const TeamFigures = ({ stats, show, plain }: Props) => (
  <StatTiles columns={show.length === 3 ? 3 : 4}>
    {show.map((figure) => {
      const [Icon, colour, label, figureOf] = figures[figure];
      return (
        <StatTile
          key={figure}
          icon={!plain && <Icon />}
          value={figureOf(stats)}
          label={legText(label)}
          colour={colour}
        />
      );
    })}
  </StatTiles>
);
