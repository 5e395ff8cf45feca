import { apiClient, apiGet, apiPost } from '../../core/api';
import { toIntOrZero, toText } from '../../core/json';
import { Loading, Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { preferences } from '../../platform/preferences';
import { closeActiveRoom } from '../activeRoom';
import { type LiveSessionRecord, readLiveSession, readLiveState } from './records';

/** The page that an invitation to a live leads to. Members go right in; who has no account gives name and phone first. */
export class LiveWebPageState {
  session: LiveSessionRecord | undefined = undefined;
  inviterName = '';
  name = '';
  phone = '';
  readonly loading: Loading;
  readonly saving = new Saving();

  constructor(readonly page: Page<{ code: string }>) {
    this.loading = new Loading(page);
  }

  async start(): Promise<void> {
    this.page.onClose(this.leave);
    const { code } = this.page.props;
    await this.load();
    if (this.isOver || !this.session) return;
    const { id } = this.session;
    if (apiClient.isLoggedIn) await this.enter();
    else if (await this.isStillIn(code, id)) await this.openRoom(id);
  }

  /** A guest has no other way back into the room. */
  private leave(): void {
    if (this.isIn) closeActiveRoom();
    apiClient.guestToken = '';
  }

  /** After a reload, a guest is the same one as before. */
  private async isStillIn(code: string, id: number): Promise<boolean> {
    const [known, token = ''] = preferences.text('live_guest')?.split(' ') ?? [];
    if (known !== code) return false;
    apiClient.guestToken = token;
    const state = await apiGet('/v1/live/room.php', { action: 'state', session_id: id }).catch(() => undefined);
    if (state && !readLiveState(state).me.kicked) return true;
    apiClient.guestToken = '';
    return false;
  }

  async load(): Promise<void> {
    const { code } = this.page.props;
    await this.loading.run(
      () => apiGet('/v1/live/guest.php', { code }),
      ({ session }) => {
        this.session = readLiveSession(session);
        this.inviterName = toText(session?.inviter_name);
      },
    );
  }

  /** A guest who looks at this page while the room goes on. */
  get isIn(): boolean {
    return apiClient.guestToken !== '';
  }
  get isOver(): boolean {
    return ['ended', 'cancelled'].includes(this.session?.status ?? '');
  }

  async enter(): Promise<void> {
    const { code } = this.page.props;
    let id = 0;
    const isIn = await this.saving.run(async () => {
      const answer = await apiPost('/v1/live/guest.php', { code, name: this.name.trim(), phone: this.phone.trim() });
      id = toIntOrZero(answer.session_id);
      apiClient.guestToken = toText(answer.token);
      if (apiClient.guestToken) preferences.set('live_guest', `${code} ${apiClient.guestToken}`);
    });
    if (isIn && this.page.shown) await this.openRoom(id);
  }

  async openRoom(sessionId: number): Promise<void> {
    if (apiClient.isLoggedIn) return navigator.replace('calls/LiveRoomScreen', { sessionId });
    await navigator.push('calls/LiveRoomScreen', { sessionId });
    await this.load();
  }
}
