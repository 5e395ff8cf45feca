import { reaction } from 'mobx';
import {
  type HabitPlanFields,
  type HabitStatus,
  habitPlanFields,
  longestHabitText,
  type PendingStruggle,
  type TeamHabit,
} from '../../../common/growth/habit';
import { isObject, type Json, toObjects } from '../../../common/json';
import * as shared from '../../../common/sharedWords';
import { apiClient, apiGet, apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { Edit } from '../../core/Edit';
import { Form } from '../../core/Form';
import { keepForm } from '../../core/keepForm';
import { appLanguage, textOf } from '../../core/language';
import { readAgain } from '../../core/lastAnswers';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { soughtFirst } from '../../core/soughtFirst';
import { today } from '../../core/today';
import { unsentTo } from '../../core/unsent';
import { showTextSheet } from '../../ui/TextSheet';
import { habitsText } from './HabitsScreen.texts';
import {
  currentHabitDay,
  type HabitChallenge,
  habitMilestones,
  parseHabitChallenge,
  parsePendingStruggle,
  parseTeamHabit,
} from './habits';

/** Where the member's own habit is read. */
const habitPath = '/v1/habits/get.php';
/** Where a day is answered for. */
export const checkPath = '/v1/habits/check.php';

export type HabitsTab = 'mine' | 'team';

interface Props {
  tab?: HabitsTab;
  /** Whom a notification is about: they stand first. */
  struggleId?: number | undefined;
  /** Opened to read what the mentor replied. */
  atReply?: boolean;
}

const emptyPlan = (): HabitPlanFields => ({
  oldHabit: '',
  oldHabitActions: Array(habitPlanFields.oldHabitActions.upTo).fill(''),
  newHabit: '',
  newHabitActions: Array(habitPlanFields.newHabitActions.upTo).fill(''),
});

export class HabitsScreenState {
  /** Trainees have nobody below them, and no tab for a team. */
  readonly isTraineeUser = apiClient.role === 'trainee';
  tab: HabitsTab = 'mine';
  /** None before the first plan. */
  challenge: HabitChallenge | undefined = undefined;
  plan = emptyPlan();
  /** The member is at a plan, perhaps for what comes after the present habit. */
  isPlanning = false;
  /** The habit whose place the next plan takes; 0 for none. */
  private current = 0;
  struggle = '';
  /** What was answered for a day without hearing that it arrived: another answer may take its place. */
  private readonly lost = new Map<string, HabitStatus>();
  readonly loading: Loading;
  readonly posting = new Saving();
  teamMembers: TeamHabit[] = [];
  teamPending: PendingStruggle[] = [];
  /** Somebody below has had a habit, if only before. */
  hasTeamBegun = false;
  private readonly planEdit = new Edit(() => ({ ...this.plan }));
  private readonly struggleEdit = new Edit(() => ({ challengeText: this.struggle.trim() }));
  readonly loadingTeam: Loading;

  constructor(readonly page: Page<Props>) {
    this.loading = new Loading(page);
    this.loadingTeam = new Loading(page);
  }

  start() {
    const { page } = this;
    const saving = this.posting;
    keepForm(page, { name: 'habit_plan', edit: this.planEdit, saving, state: this, fields: ['plan', 'replaces'] });
    keepForm(page, { name: 'habit_struggle', edit: this.struggleEdit, saving, state: this, fields: ['struggle'] });
    this.isPlanning = this.isPlanWritten;
    page.onClose(reaction(() => `${today()} ${appLanguage.code}`, this.readAnew));
    onSeenAgain(page, this.readAnew);
    if (page.props.tab === 'team') this.switchTab('team');
    return this.loadHabit();
  }

  /** Each day has its own answers, here and in the team; the first habit may have been begun on another phone. */
  private readAnew() {
    if (!this.isPlanning || !(this.challenge || this.isPlanWritten)) void this.loadHabit();
    if (this.loadingTeam.done) void this.loadTeamHabits();
  }

  /** Kept with a plan: when that is there again, another phone may have begun the next habit. */
  get replaces(): number | undefined {
    return this.isPlanning && this.isPlanWritten ? this.current : undefined;
  }
  set replaces(habit: number | undefined) {
    this.current = habit ?? 0;
  }

  private get isPlanWritten(): boolean {
    return Object.values(this.plan)
      .flat()
      .some((text) => text.trim());
  }

  switchTab(tab: HabitsTab) {
    if (this.isTraineeUser) return;
    this.tab = tab;
    if (tab === 'team' && !this.loadingTeam.done) void this.loadTeamHabits();
  }

  loadHabit() {
    return readAgain(this.loading, habitPath, this.applyHabitAnswer);
  }

  private applyHabitAnswer({ data }: Json) {
    this.challenge = isObject(data) ? parseHabitChallenge(data) : undefined;
    // A plan that is being written stays, and with it the habit whose place it was meant to take.
    if (!(this.isPlanning && this.isPlanWritten)) this.current = this.challenge?.id ?? 0;
    this.isPlanning = !this.challenge || (this.isPlanning && this.isPlanWritten);
  }

  /** With the answers that are on their way since the last start: nobody is asked again. */
  get shownChallenge(): HabitChallenge | undefined {
    const { challenge } = this;
    const answers = unsentTo(checkPath, { habit_id: challenge?.id }).map(({ dayIndex, status }) => [dayIndex, status]);
    return challenge && { ...challenge, checkHistory: { ...challenge.checkHistory, ...Object.fromEntries(answers) } };
  }

  /** What the server answered; nothing when it did not take it. */
  private async postHabitAction(path: string, body: Json, adding?: Edit): Promise<Json | undefined> {
    let answer: Json | undefined;
    await this.posting.run(async () => {
      const post = (fields: Json) => apiPost(path, fields);
      answer = await (adding ? adding.add(post, body) : post(body));
      // As if it had been asked for last: an older answer that is still on its way no longer counts.
      await readAgain(this.loading, habitPath, this.applyHabitAnswer, async () => answer as Json);
    });
    const { error, status } = this.posting;
    if (error) showFailure(error);
    // It was about another day, or another habit, than the server has now.
    if (error && status === 409) {
      this.isPlanning = false;
      void this.loadHabit();
    }
    return answer;
  }

  async createHabitChallenge() {
    const { oldHabit, newHabit } = this.plan;
    if (!oldHabit.trim() || !newHabit.trim()) return showFloatingSnack(habitsText('need_both'));
    const body = { ...this.plan, habit_id: this.current };
    if (!(await this.postHabitAction('/v1/habits/create.php', body, this.planEdit))) return;
    this.plan = emptyPlan();
    this.isPlanning = false;
  }

  async checkInHabit(dayIndex: number, status: HabitStatus) {
    const { id: habit_id, currentStreak: before = 0, checkHistory = {} } = this.challenge ?? {};
    const day = `${habit_id} ${dayIndex}`;
    const was = { status: this.lost.get(day) ?? checkHistory[dayIndex] ?? '' };
    this.lost.set(day, status);
    if (!(await this.postHabitAction(checkPath, { habit_id, dayIndex, status, was }))) return;
    this.lost.delete(day);
    const streak = this.challenge?.currentStreak ?? 0;
    if (status === 'yes' && streak > before && habitMilestones.some((days) => days === streak))
      showFloatingSnack(`${habitsText('congrats')} · ${streak} 🔥`, { gold: true });
    else if (status === 'yes') showFloatingSnack(habitsText('saved_yes'));
    else {
      const isToday = this.challenge && dayIndex === currentHabitDay(this.challenge);
      const words = isToday ? habitsText('saved_no') : textOf(shared.signedSaved); // today is still open
      showFloatingSnack(words, { seconds: 8, action: this.undoOf(dayIndex) });
    }
  }

  /** A wrong tap on "Not today" must not end a streak. */
  private undoOf(dayIndex: number) {
    const run = async () => {
      const answer = { habit_id: this.challenge?.id, dayIndex, status: 'open', was: { status: 'no' } };
      if (!(await this.postHabitAction(checkPath, answer)))
        showFailure(this.posting.error, { seconds: 8, action: this.undoOf(dayIndex) });
    };
    return { label: textOf(shared.undo), run };
  }

  async sendHabitStruggle() {
    const challengeText = this.struggle.trim();
    if (!challengeText) return;
    const answer = await this.postHabitAction('/v1/habits/challenge.php', { challengeText }, this.struggleEdit);
    if (!answer) return;
    this.struggle = '';
    showFloatingSnack(habitsText(answer.mentor_notified === true ? 'sent' : 'sent_none'));
  }

  /** Nothing is sent: the new plan takes the old one's place once it is. */
  async confirmHabitRestart() {
    const title = habitsText('restart_q');
    if (await ask({ title, no: habitsText('cancel'), yes: habitsText('ok') })) this.isPlanning = true;
  }

  loadTeamHabits() {
    return this.loadingTeam.run(() => apiGet('/v1/habits/team.php'), this.applyTeamHabits);
  }

  private applyTeamHabits({ members, pending, has_begun }: Json) {
    this.hasTeamBegun = has_begun === true;
    this.teamMembers = toObjects(members).map(parseTeamHabit);
    const { struggleId } = this.page.props;
    this.teamPending = soughtFirst(toObjects(pending).map(parsePendingStruggle), ({ id }) => id === struggleId);
  }

  async replyToTeamHabit(struggle: PendingStruggle) {
    const form = new Form(`reply_${struggle.id}`, { text: '' });
    const post = (reply: Json) =>
      apiPost('/v1/habits/team.php', { action: 'reply', challenge_id: struggle.id, ...reply });
    const send = async () => {
      try {
        const answer = await form.send(post);
        await this.loadingTeam.run(async () => answer, this.applyTeamHabits);
      } catch (error) {
        void this.loadTeamHabits(); // it may wait for somebody else now
        throw error;
      }
    };
    const words = {
      title: `${habitsText('reply')} · ${struggle.name}`,
      label: habitsText('reply_h'),
      send: habitsText('send'),
      longest: longestHabitText,
    };
    const replied = await showTextSheet(words, form, send);
    if (replied) showFloatingSnack(habitsText('replied'));
  }
}
