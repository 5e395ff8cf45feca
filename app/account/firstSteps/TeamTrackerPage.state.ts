/*
 * Holds what the team tracker shows and does: it reads the team from the status endpoint into a
 * list, counts and filters the members, and sends reminders. The counts come from the server's
 * summary, while the rows are filtered here from the people the list holds. A reminder passes
 * through two shared collections: `reminding` guards it while it is sent, and once the post has
 * succeeded `reminded` notes the member with the day.
 */
import { type Json, toIntOrZero, toObject, toText } from '../../../common/json';
import { apiPost } from '../../core/api';
import { oneTap } from '../../core/oneTap';
import { PeopleList } from '../../core/PeopleList';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { today } from '../../core/today';
import { readTeamSummary } from './firstSteps';
import { trackerText } from './TeamTrackerPage.texts';

export const trackerFilters = ['all', 'inactive', 'dream', 'prospects', 'goal', 'trainee', 'daily'] as const;
export type TrackerFilter = (typeof trackerFilters)[number];

/** One member of the team on the path. */
export interface TeamMember {
  id: number;
  name: string;
  photo: string;
  stage: string;
  activeToday: boolean;
  /** Newcomers are neither for some days. */
  inactiveToday: boolean;
  remindedToday: boolean;
  stuckDays: number;
  prospects: number;
  target: number;
  /** How many of the day's three tasks a trainee has yet to do. */
  missing: number;
}

const readTeamMember = (json: Json): TeamMember => {
  // The count and the target lie two levels down, under steps.prospects.
  const prospects = toObject(toObject(json.steps).prospects);
  return {
    id: toIntOrZero(json.id),
    name: toText(json.name).trim(),
    photo: toText(json.photo),
    stage: toText(json.stage),
    activeToday: json.active_today === true,
    inactiveToday: json.inactive_today === true,
    remindedToday: json.reminded_today === true,
    stuckDays: toIntOrZero(json.stuck_days),
    prospects: toIntOrZero(prospects.count),
    target: toIntOrZero(prospects.target),
    missing: Array.isArray(json.missing) ? json.missing.length : 0,
  };
};

export class TeamTrackerPageState {
  filter: TrackerFilter = 'all';
  /** Whose reminder is on its way. */
  reminding = new Set<number>();
  /** Who has got one since the list was read, and on which day. */
  reminded = new Map<number, string>();
  readonly list: PeopleList<TeamMember>;

  constructor(readonly page: Page) {
    this.list = new PeopleList(page, '/v1/onboarding/status.php?team=1', readTeamMember, 'members');
  }

  start() {
    return this.list.follow();
  }
  load() {
    return this.list.load();
  }

  countOf(filter: TrackerFilter): number {
    const { members, inactive, at } = readTeamSummary(this.list.summary);
    return filter === 'all' ? members : filter === 'inactive' ? inactive : (at[filter] ?? 0);
  }
  get shownMembers(): TeamMember[] {
    const { filter } = this;
    return this.list.people.filter(
      ({ stage, inactiveToday }) => filter === 'all' || (filter === 'inactive' ? inactiveToday : stage === filter),
    );
  }

  isReminded({ id, remindedToday }: TeamMember): boolean {
    // The member's own flag is as old as the list, so a reminder sent since then is looked up by
    // id. Comparing days lets yesterday's entry lapse without being removed.
    return remindedToday || this.reminded.get(id) === today();
  }

  remind({ id, name }: TeamMember) {
    return oneTap(this.reminding, id, name, async () => {
      await apiPost('/v1/onboarding/status.php', { action: 'remind', user_id: id }, { passing: true });
      // Reached only when the post has not thrown: a refused reminder leaves no entry, and the
      // button comes back.
      this.reminded.set(id, today());
      // The answer may come when the page is no longer shown; the entry is kept all the same, only
      // the message is left out.
      if (this.page.shown) showFloatingSnack(trackerText('sent'));
    });
  }
}
