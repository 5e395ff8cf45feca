import Assignment from '~icons/ic/round-assignment';
import Campaign from '~icons/ic/round-campaign';
import Checklist from '~icons/ic/round-checklist';
import Trophy from '~icons/ic/round-emoji-events';
import Flag from '~icons/ic/round-flag';
import LiveTv from '~icons/ic/round-live-tv';
import PersonAdd from '~icons/ic/round-person-add';
import Psychology from '~icons/ic/round-psychology';
import SmartToy from '~icons/ic/round-smart-toy';
import { observer } from '../core/observer';
import { homeText } from './home.texts';
import { type Tile, TileGrid } from './TileGrid';

const executionTasks: Tile<keyof typeof homeText.words>[] = [
  ['dailyReport', Assignment, '#d4af37', 'daily_work/IboDailyReportScreen'],
  ['prospects', PersonAdd, '#60a5fa', 'prospects/ProspectsScreen'],
  ['todoList', Checklist, '#10b981', 'daily_work/TodoAgendaScreen'],
  ['aiCoach', SmartToy, '#a78bfa', 'academy/AICoachPage'],
  ['live', LiveTv, '#f87171', 'calls/LiveSessionsScreen'],
  ['mentalBank', Psychology, '#22d3ee', 'growth/MentalBankScreen'],
  ['goals', Flag, '#fbbf24', 'growth/GoalsScreen'],
  ['communicationCenter', Campaign, '#fb923c', 'outreach/CommunicationHubScreen'],
  ['challenges', Trophy, '#f472b6', 'growth/Journey90Screen'],
];

export const ExecutionGrid = observer(() => (
  <TileGrid title={homeText('executionGrid')} tiles={executionTasks} text={homeText} />
));
