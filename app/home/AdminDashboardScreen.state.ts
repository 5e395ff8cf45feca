/*
 * Keeps the figures and the list of members for the administrators' page. Starting reads only the
 * overview; members are read when their tab is opened while they are due, or when role or search
 * changes. Each answer passes through a reader that turns raw JSON into typed values, so the view
 * needs no checks of its own. Coming back to the page or from a tool reads the figures again.
 */
import { reaction } from 'mobx';
import { type Json, toIntOrZero, toNumber, toObject, toObjects, toText } from '../../common/json';
import { dialable } from '../../common/phones';
import { readAgain } from '../core/lastAnswers';
import { Loading } from '../core/loading';
import { navigator } from '../core/navigator';
import { PagedList } from '../core/PagedList';
import type { Page } from '../core/page';
import type { PlainScreen } from '../core/screens';
import { onSeenLater } from '../core/seenAgain';
import { showFloatingSnack } from '../core/snack';
import { daysSince } from '../core/today';
import { onTyped } from '../core/typing';
import { openLink } from '../platform/links';
import { adminText } from './AdminDashboardScreen.texts';

export interface AdminMember {
  id: number;
  role: string;
  full_name: string;
  phone: string;
  email: string;
  photo: string;
  /** Days since the last daily report; none when there was none. */
  silentDays: number | undefined;
  prospects: number;
}

/**
 * Where the list of members gets its rows; `PagedList` is given this function to read its answers
 * with.
 */
const readMembers = (data: unknown): AdminMember[] =>
  toObjects(data).map((member) => ({
    id: toIntOrZero(member.user_id),
    role: toText(member.role),
    full_name: toText(member.full_name),
    phone: toText(member.phone),
    email: toText(member.email),
    photo: toText(member.photo),
    silentDays: daysSince(member.last_report),
    prospects: toIntOrZero(member.prospects),
  }));

/**
 * Two ways to read one group of figures: whole numbers for counts, and numbers with decimals for
 * percentages.
 */
const figures = (value: unknown) => {
  const object = toObject(value);
  return { count: (key: string) => toIntOrZero(object[key]), percent: (key: string) => toNumber(object[key]) };
};

/**
 * Also called with an empty object for the figures before the first answer, so every group may be
 * missing. The share of the active is taken of `rated`, not of all members: with 8 rated of 10,
 * its whole is 8 and `hasNewcomers` is true. The labels are literal types, which the view uses as
 * keys for texts and colours.
 */
export function readOverview(answer: Json) {
  const counts = figures(answer.counts);
  const today = figures(answer.today);
  const pending = figures(answer.pending);
  return {
    isGlobal: answer.scope === 'global',
    ibos: counts.count('ibos'),
    trainees: counts.count('trainees'),
    leaders: counts.count('leaders'),
    prospects: counts.count('prospects'),
    newMembers: counts.count('new_members_7d'),
    health: [
      {
        label: 'ibo_comp',
        percent: today.percent('ibo_compliance'),
        part: today.count('ibo_reports'),
        whole: today.count('ibos'),
      },
      {
        label: 'trn_comp',
        percent: today.percent('trainee_compliance'),
        part: today.count('trainee_reports'),
        whole: today.count('trainees'),
      },
      {
        label: 'active7',
        percent: today.percent('active_7d'),
        part: today.count('active_7d_count'),
        whole: today.count('rated'),
      },
    ] as const,
    hasNewcomers: today.count('rated') < today.count('members'),
    pendingAccess: pending.count('access'),
    pendingRanks: pending.count('ranks'),
    trend: toObjects(answer.trend).map((day) => ({
      date: toText(day.date),
      ibo: toIntOrZero(day.ibo),
      trainee: toIntOrZero(day.trainee),
    })),
    /** By role, as the list of members is chosen. */
    members: {
      all: today.count('members'),
      ibo: counts.count('ibos'),
      trainee: counts.count('trainees'),
      leader: counts.count('leaders'),
    },
  };
}

type Tab = 'over' | 'members' | 'tools';
export const memberRoles = ['all', 'ibo', 'trainee', 'leader'] as const;

export class AdminDashboardScreenState {
  static readonly replaced = ['overview'] as const;
  overview = readOverview({});
  readonly loading: Loading;
  tab: Tab = 'over';
  search = '';
  roleFilter: (typeof memberRoles)[number] = 'all';
  members: PagedList<AdminMember>;

  /**
   * The list is made here but not read. `listOf` needs `search` and `roleFilter`, which the field
   * initialisers have set by now.
   */
  constructor(readonly page: Page) {
    this.loading = new Loading(page);
    this.members = this.listOf();
  }

  /**
   * Methods are handed over without being bound here, so whoever creates the state has to bind
   * them. The reaction's disposer goes to `onClose`, or it would outlive the page. The returned
   * promise covers the overview only.
   */
  start() {
    onSeenLater(this.page, this.refresh);
    this.page.onClose(reaction(() => this.roleFilter, this.loadMembers));
    onTyped(this.page, () => this.search, this.loadMembers);
    return this.loadAdminOverview();
  }

  /** Members who aren't in view are read when they are shown next. */
  refresh() {
    this.members.loading.old = true;
    // On another tab the second entry is just `false`, which `Promise.all` takes as settled.
    return Promise.all([this.loadAdminOverview(), this.tab === 'members' && this.loadMembers()]);
  }

  loadAdminOverview() {
    return readAgain(this.loading, '/v1/admin/overview.php?brief=1', (answer) => {
      this.overview = readOverview(answer);
    });
  }

  /** Those who are looked for. */
  private listOf(): PagedList<AdminMember> {
    const search = this.search.trim();
    // A filter that isn't set is left out: the role 'ibo' with ' Ann ' typed gives
    // `role=ibo&search=Ann`, while 'all' with blanks adds nothing.
    const query = new URLSearchParams({
      ...(this.roleFilter !== 'all' && { role: this.roleFilter }),
      ...(search && { search }),
    });
    return new PagedList(this.page, `/v1/admin/overview.php?action=members&${query}`, readMembers);
  }

  /** A late answer of another search finds a list that is no longer shown. */
  loadMembers() {
    const list = this.listOf();
    // The path stands for the whole search. When only a blank was added it stays the same, and the
    // shown list is read again instead of being replaced.
    if (list.path !== this.members.path) this.members = list;
    return this.members.load();
  }

  openTab(tab: Tab) {
    this.tab = tab;
    // Asking `isDue` avoids a new request at each change of tabs; `refresh` marks the list as old
    // for this purpose.
    if (tab === 'members' && this.members.loading.isDue) void this.loadMembers();
  }

  /** What was decided there changes the figures here. */
  async openAdminTool(screen: PlainScreen): Promise<void> {
    await navigator.push(screen);
    // The page may have been left while the tool was open; then there is nothing to refresh.
    if (this.page.shown) await this.refresh();
  }

  callMember(phone: string) {
    if (!openLink(`tel:${dialable(phone)}`)) showFloatingSnack(adminText('err_open'));
  }
}
