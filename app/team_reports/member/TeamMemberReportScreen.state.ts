/*
 * Keeps what the report on one team member shows and decides when each part is read. On start it
 * opens the wanted tab and reads the member; the tabs for team, reports and prospects read their
 * own data when first opened or grown old. The prospects themselves live in team, once for the
 * member's own and once for those below, and whose picks between the two. Name, contact, advice
 * and opening message are worked out from the member, with the page's props filling in until the
 * answer is there.
 */
import { type Json, toIntOrZero, toObjects, toText } from '../../../common/json';
import { apiGet } from '../../core/api';
import type { Reachable } from '../../core/contacting';
import { textOf } from '../../core/language';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenLater } from '../../core/seenAgain';
import { daysSince } from '../../core/today';
import { readAverage } from '../../network/averages';
import { parseTeamMember } from '../../network/members/members';
import { answerTo } from '../../network/trainees/Question';
import { MemberTeam } from '../legs/MemberTeam';
import { readStats } from '../legs/teamRecords';
import { memberAdviceRule } from './memberAdvice';

const readMember = (json: Json) => ({
  ...parseTeamMember(json),
  handle: toText(json.handle),
  email: toText(json.email),
  city: toText(json.city),
  country: toText(json.country),
  inviter: toText(json.sponsor_name),
  joinedAt: toText(json.joined_at),
  isNew: json.is_new === true,
  question: toText(json.question).trim(),
  questionDate: toText(json.question_date),
  sales: toIntOrZero(json.personal_sales),
  stats: readStats(json.stats),
  /** Days in a row with a report. */
  streak: toIntOrZero(json.streak),
  openTasks: toIntOrZero(json.open_tasks),
  openAppointments: toIntOrZero(json.open_appointments),
  /** Those nearest to now. */
  appointments: toObjects(json.appointments),
  direct: toIntOrZero(json.sub_members),
  teamPerformance: readAverage(json.team_performance),
});

/** So many days the reports tab can look back. */
export const reportRanges = [1, 7, 30, 365] as const;
export const memberTabs = ['summary', 'team', 'reports', 'prospects'] as const;
type MemberTab = (typeof memberTabs)[number];

interface Props {
  userId: number;
  /** Until the report is there. */
  name?: string;
  phone?: string;
  tab?: MemberTab;
}

export class TeamMemberReportScreenState {
  static readonly replaced = ['member', 'reports'] as const;
  tab: MemberTab = 'summary';
  /** Whose prospects: the member's, or those of everybody below. */
  whose: 'own' | 'below' = 'own';
  /**
   * An empty answer read the usual way gives blanks and zeros, so the getters work before anything
   * has arrived.
   */
  member = readMember({});
  rangeDays: (typeof reportRanges)[number] = 30;
  reports: Json[] = [];
  readonly loading: Loading;
  readonly reportsLoading: Loading;
  readonly team: MemberTeam;

  constructor(readonly page: Page<Props>) {
    this.loading = new Loading(page);
    this.reportsLoading = new Loading(page);
    this.team = new MemberTeam(page, page.props.userId);
  }

  start() {
    onSeenLater(this.page, this.refresh);
    this.openTab(this.page.props.tab ?? 'summary');
    // Opening the summary reads nothing by itself, as loadTab has no request for it; the member is
    // read here whichever tab is open.
    return this.loadMember();
  }

  loadMember() {
    const path = `/v1/network/members.php?action=report&user_id=${this.page.props.userId}`;
    return readAgain(this.loading, path, ({ data }) => {
      this.member = readMember(data);
    });
  }

  loadReports() {
    return this.reportsLoading.run(
      () => apiGet('/v1/network/member_reports.php', { user_id: this.page.props.userId, days: this.rangeDays }),
      ({ data }) => (this.reports = toObjects(data)),
    );
  }

  /** What isn't in view is read when it is shown next. */
  refresh() {
    // The marks are for the tabs out of view: openTab finds them due later. The open one is read
    // right away by loadTab.
    this.team.growOld();
    this.reportsLoading.old = true;
    return Promise.all([this.loadMember(), this.loadTab()]);
  }

  openTab(tab: MemberTab) {
    this.tab = tab;
    const { team, reportsLoading, whose } = this;
    const loadings = {
      summary: this.loading,
      team: team.loading,
      reports: reportsLoading,
      prospects: team[whose].loading,
    };
    if (loadings[tab].isDue) void this.loadTab();
  }

  /** What the open tab shows beside the summary. */
  private loadTab() {
    const { team, tab, whose } = this;
    if (tab === 'team') return Promise.all([team.load(), team.people.load()]);
    if (tab === 'prospects') return team[whose].load();
    return tab === 'reports' ? this.loadReports() : undefined;
  }

  openAppointments() {
    this.team.own.order = 'appt';
    this.whose = 'own';
    // Order and whose are set before this, because openTab looks at whose to see which prospects
    // are due. With order appt, those without an appointment are left out.
    this.openTab('prospects');
  }

  chooseWhose(whose: 'own' | 'below') {
    this.whose = whose;
    this.team[whose].open();
  }

  /** Those of the chosen days, also while the others are on their way. */
  get shownReports(): Json[] {
    // Today counts as day 0, so a range of 7 keeps days 0 to 6. A report whose days can't be told
    // counts as today's and stays.
    return this.reports.filter(({ date }) => (daysSince(date) ?? 0) < this.rangeDays);
  }

  chooseRange(days: (typeof reportRanges)[number]) {
    // The shown reports follow at once: going from 30 to 7 shortens the list before the answer
    // comes, while going from 7 to 30 keeps the seven days until then.
    this.rangeDays = days;
    void this.loadReports();
  }

  get name(): string {
    return this.member.full_name || this.page.props.name || '';
  }

  get person(): Reachable {
    const { phone = '' } = this.page.props;
    // Before the first answer the member is blank, without a phone, so the number handed over by
    // the page before is used.
    return this.loading.done ? this.member : { phone };
  }

  /** What a message begins with. */
  get message(): string {
    const { question } = this.member;
    // An open question goes before any advice: the message then begins an answer to it.
    if (question) return answerTo(question);
    // Advice on the blank member would rest on zeros, so there is no message until the report is
    // read.
    return this.loading.done ? textOf(this.advice.message, this.advice.values) : '';
  }

  get advice() {
    const { member } = this;
    return memberAdviceRule(this.name, {
      performance: member.personal_performance,
      reports: member.personal_reports,
      isTrainee: member.role === 'trainee',
      isNew: member.isNew,
      prospects: member.personal_prospects,
      called: member.stats.called_total,
      appointments: member.openAppointments,
      openTasks: member.openTasks,
      lateFollowUps: member.stats.overdue_followups,
      silentDays: daysSince(member.last_report),
      callFor: member.call_for,
    });
  }
}
