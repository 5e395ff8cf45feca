import { Loading, messageOf, Saving } from '../core/loading';
import type { Page } from '../core/page';
import { showFailure, showFloatingSnack } from '../core/snack';
import { inbox } from './inbox';
import { notificationsText } from './NotificationsPage.texts';
import {
  type AppNotification,
  loadNotifications,
  markAllNotificationsRead,
  markNotificationRead,
} from './notificationList';
import { notificationTargetPage, openTarget } from './targets';

export class NotificationsPageState {
  items: AppNotification[] = [];
  readonly loading: Loading;
  readonly marking = new Saving();
  /** Counts what was marked here: an answer that was under way meanwhile does not know of it. */
  private marks = 0;

  constructor(readonly page: Page) {
    this.loading = new Loading(page, (error) => notificationsText('failed') + messageOf(error));
  }

  /** Also those that are too old to be listed: the home counts them, and the button for all marks them. */
  get unread(): number {
    return inbox.unread;
  }

  async start() {
    const timer = setInterval(() => {
      if (!this.page.covered && !globalThis.document?.hidden) void this.refreshQuietly();
    }, 30_000);
    this.page.onClose(() => clearInterval(timer));
    await this.loadNotificationsPage();
  }

  async loadNotificationsPage() {
    await this.loading.run(loadNotifications, (items) => {
      this.items = items;
    });
  }

  private async refreshQuietly() {
    const { marks } = this;
    const items = await loadNotifications().catch(() => undefined);
    if (!items || !this.page.shown || this.loading.busy) return;
    if (marks === this.marks) this.items = items;
    else await this.refreshQuietly(); // the home's bell counts by it, too
  }

  async markAllNotificationsRead() {
    if (this.marking.busy) return;
    if (!(await this.marking.run(markAllNotificationsRead)))
      return showFailure(`${notificationsText('readAllLong')}: ${this.marking.error}`);
    if (!this.page.shown) return;
    this.marks++;
    for (const item of this.items) item.isRead = true;
    showFloatingSnack(notificationsText('allRead'));
  }

  /** What it leads to opens at once; that it is read is stored beside that. */
  openInboxItem(item: AppNotification) {
    const target = notificationTargetPage(item.linkId?.toString(), item.linkType, item.type);
    if (target) openTarget(target);
    if (!item.isRead) void this.markRead(item);
  }

  private async markRead(item: AppNotification) {
    if (!(await markNotificationRead(item.id))) return;
    this.marks++;
    item.isRead = true;
  }
}
