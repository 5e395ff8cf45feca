import { reaction } from 'mobx';
import { type Json, toIntOrZero, toNumber, toObject, toObjects, toText } from '../../common/json';
import { phoneIncludes } from '../../common/phones';
import { apiGet } from '../core/api';
import { Loading } from '../core/loading';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import type { PlainScreen } from '../core/screens';
import { showFloatingSnack } from '../core/snack';
import { daysSince, today } from '../core/today';
import { dialable, openLink } from '../platform/links';
import { adminText } from './AdminDashboardScreen.texts';

export interface AdminMember {
  user_id: number;
  role: string;
  full_name: string;
  phone: string;
  email: string;
  photo: string;
  /** Days since the last daily report; none when there was none. */
  silentDays: number | undefined;
  prospects: number;
}

const figures = (value: unknown) => {
  const object = toObject(value);
  return { count: (key: string) => toIntOrZero(object[key]), percent: (key: string) => toNumber(object[key]) };
};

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
    members: toObjects(answer.members).map(
      (member): AdminMember => ({
        user_id: toIntOrZero(member.user_id),
        role: toText(member.role),
        full_name: toText(member.full_name),
        phone: toText(member.phone),
        email: toText(member.email),
        photo: toText(member.photo),
        silentDays: daysSince(member.last_report),
        prospects: toIntOrZero(member.prospects),
      }),
    ),
  };
}

export const memberRoles = ['all', 'ibo', 'trainee', 'leader'] as const;

export class AdminDashboardScreenState {
  static readonly replaced = ['overview'] as const;
  overview = readOverview({});
  readonly loading: Loading;
  tab: 'over' | 'members' | 'tools' = 'over';
  search = '';
  roleFilter: (typeof memberRoles)[number] = 'all';

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    this.page.onClose(reaction(today, this.loadAdminOverview));
    return this.loadAdminOverview();
  }

  loadAdminOverview() {
    return this.loading.run(
      () => apiGet('/v1/admin/overview.php'),
      (answer) => (this.overview = readOverview(answer)),
    );
  }

  get shownMembers(): AdminMember[] {
    const query = this.search.trim().toLowerCase();
    return this.overview.members.filter(
      ({ role, full_name, phone, email }) =>
        (this.roleFilter === 'all' || role === this.roleFilter) &&
        (full_name.toLowerCase().includes(query) || email.toLowerCase().includes(query) || phoneIncludes(phone, query)),
    );
  }
  membersOf(role: (typeof memberRoles)[number]): number {
    const { members } = this.overview;
    return role === 'all' ? members.length : members.filter((member) => member.role === role).length;
  }

  /** What was decided there changes the figures here. */
  async openAdminTool(screen: PlainScreen): Promise<void> {
    await navigator.push(screen);
    if (this.page.shown) await this.loadAdminOverview();
  }

  callMember(phone: string) {
    if (!openLink(`tel:${dialable(phone)}`)) showFloatingSnack(adminText('err_open'));
  }
}
