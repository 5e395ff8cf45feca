/*
 * Reads the path of first steps from the server and opens the screens where its steps are done.
 * One status answer becomes typed fields about the member and a summary of the team, and the
 * tracker reads the summary of its own list with the same function. Keys such as 'dream' and
 * 'goal' tie the parts together, as they name the stage, its icon, its figure in the summary and
 * its screen.
 */
import { toIntOrZero, toObject, toText } from '../../../common/json';
import { apiGet } from '../../core/api';
import { navigator } from '../../core/navigator';

/** The path of every newcomer, in its order; the last step comes back every day. */
export const stages = ['dream', 'prospects', 'goal', 'daily'] as const;

/**
 * Holds the tasks as well as the stages. It is typed by any string because stages arrive as plain
 * text, so a lookup may find nothing.
 */
export const stepIcons: Record<string, string> = {
  dream: '🌟',
  prospects: '👥',
  goal: '🎯',
  daily: '📊',
  report: '📊',
  todo: '✅',
  mental: '🧠',
  trainee_report: '📊',
  training: '📚',
  trainee: '🎓',
};

/** Opens the screen where a step is done. */
export async function openStep(key: string): Promise<void> {
  // Functions, so that nothing is opened before one of them has been chosen.
  const screens = {
    dream: () => navigator.push('growth/DreamBoardScreen'),
    prospects: () => navigator.push('prospects/ProspectsScreen'),
    goal: () => navigator.push('growth/GoalsScreen'),
    report: () => navigator.push('daily_work/IboDailyReportScreen'),
    todo: () => navigator.push('daily_work/TodoAgendaScreen'),
    mental: () => navigator.push('growth/MentalBankScreen'),
    trainee_report: () => navigator.push('daily_work/TraineeDailyReportScreen'),
    training: () => navigator.push('academy/TrainingJourneyScreen'),
  };
  await screens[key as keyof typeof screens]?.();
}

/** How many of a team stand where. */
export interface TeamSummary {
  members: number;
  inactive: number;
  at: Record<string, number>;
}
/**
 * The figures of the stages lie beside `members` in the answer, and here they are gathered under
 * `at`. It gets an entry for each of the four stages and for 'trainee'; other keys are not taken
 * over.
 */
export const readTeamSummary = (json: unknown): TeamSummary => {
  const sent = toObject(json);
  return {
    members: toIntOrZero(sent.members),
    inactive: toIntOrZero(sent.inactive_today),
    at: Object.fromEntries([...stages, 'trainee'].map((key) => [key, toIntOrZero(sent[key])])),
  };
};

export interface FirstSteps {
  leads: boolean;
  role: string;
  stage: string;
  hasBegun: boolean;
  dream: string;
  /** By step; for trainees by task of the day. */
  done: Record<string, boolean>;
  prospects: number;
  target: number;
  /** Of a leader's team. */
  team: TeamSummary;
}

/**
 * The member's own target goes first, and the answer's general one stands in when that is 0: 0 ||
 * 150 gives 150.
 */
export async function fetchFirstSteps(): Promise<FirstSteps> {
  const answer = await apiGet('/v1/onboarding/status.php');
  const me = toObject(answer.me);
  const steps = toObject(me.steps);
  const prospects = toObject(steps.prospects);
  const daily = toObject(steps.daily);
  // Without a list nothing counts as missing, so the three tasks of a trainee then read as done.
  // Its 'report' becomes `trainee_report`, because `report` is already the one of the daily step.
  const missing: unknown[] = Array.isArray(me.missing) ? me.missing : [];
  return {
    leads: answer.is_leader === true,
    role: toText(me.role),
    stage: toText(me.stage),
    hasBegun: me.has_begun === true,
    dream: toText(me.dream),
    done: {
      dream: toObject(steps.dream).done === true,
      prospects: prospects.done === true,
      goal: toObject(steps.goal).done === true,
      report: daily.report === true,
      todo: daily.todo === true,
      training: !missing.includes('training'),
      trainee_report: !missing.includes('report'),
      mental: !missing.includes('mental'),
    },
    prospects: toIntOrZero(prospects.count),
    target: toIntOrZero(prospects.target) || toIntOrZero(answer.target),
    team: readTeamSummary(answer.summary),
  };
}
