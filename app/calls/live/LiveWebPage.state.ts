/*
 * Takes a visitor from an invitation code to the room. First start loads the session, then it
 * opens the room at once for a logged-in member or for a guest the server already knows; a
 * newcomer stays on the form until enter has posted name and phone. The loading has to come first,
 * since the status and isIn decide which way to go.
 */
import { toIntOrZero, toText } from '../../../common/json';
import { apiClient, apiGet, apiPost } from '../../core/api';
import { Loading, Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { comeAsGuest } from '../guest';
import { type LiveSessionRecord, readLiveSession } from './liveSessions';

/** The page that an invitation to a live leads to. Members go right in; who has no account gives name and phone first. */
export class LiveWebPageState {
  session: LiveSessionRecord | undefined = undefined;
  inviterName = '';
  /** A guest who has come in before, and perhaps looks at this page while the room goes on. */
  isIn = false;
  name = '';
  phone = '';
  readonly loading: Loading;
  readonly saving = new Saving();

  constructor(readonly page: Page<{ code: string }>) {
    this.loading = new Loading(page);
  }

  async start(): Promise<void> {
    this.page.onClose(comeAsGuest(this.page.props.code));
    await this.load();
    if (this.isOver || !this.session) return;
    if (apiClient.isLoggedIn) await this.enter();
    else if (this.isIn) await this.openRoom(this.session.id);
  }

  async load(): Promise<void> {
    const { code } = this.page.props;
    await this.loading.run(
      () => apiGet('/v1/live/guest.php', { code }),
      ({ session, is_in }) => {
        this.session = readLiveSession(session);
        this.isIn = is_in === true;
        this.inviterName = toText(session?.inviter_name);
      },
    );
  }

  /**
   * Before anything has loaded the status counts as '' and this is false, so start checks for the
   * session as well.
   */
  get isOver(): boolean {
    return ['ended', 'cancelled'].includes(this.session?.status ?? '');
  }

  /**
   * The room opens only when the post went through and the page is still shown, so nobody who has
   * left meanwhile is pulled in.
   */
  async enter(): Promise<void> {
    const { code } = this.page.props;
    let id = 0;
    const isIn = await this.saving.run(async () => {
      const answer = await apiPost(
        '/v1/live/guest.php',
        { code, name: this.name.trim(), phone: this.phone.trim() },
        { passing: true },
      );
      id = toIntOrZero(answer.session_id);
    });
    if (isIn && this.page.shown) await this.openRoom(id);
  }

  /**
   * A member's page is replaced, so going back does not lead here. A guest's page stays beneath
   * and is loaded again afterwards, because the live may be over by then.
   */
  async openRoom(sessionId: number): Promise<void> {
    if (apiClient.isLoggedIn) return navigator.replace('calls/LiveRoomScreen', { sessionId });
    await navigator.push('calls/LiveRoomScreen', { sessionId });
    await this.load();
  }
}
