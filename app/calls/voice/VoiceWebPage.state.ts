import { ApiException, apiClient } from '../../core/api';
import { Loading, Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { comeAsGuest } from '../guest';
import { enterByLink, fetchInvitation, type VoiceInvitation } from './voice';

/** The page that a guest link leads to. Who has an account goes right in; others say their name first. */
export class VoiceWebPageState {
  /** Nothing when the link leads nowhere any more; `refusal` says why. */
  invitation: VoiceInvitation | undefined = undefined;
  refusal = '';
  name = '';
  readonly loading: Loading;
  readonly saving = new Saving();

  constructor(readonly page: Page<{ code: string }>) {
    this.loading = new Loading(page);
  }

  async start(): Promise<void> {
    this.page.onClose(comeAsGuest(this.page.props.code));
    await this.load();
    if (this.invitation && (this.invitation.isIn || apiClient.isLoggedIn)) await this.enter();
  }

  async load(): Promise<void> {
    const ask = async () => {
      try {
        return { invitation: await fetchInvitation(this.page.props.code), refusal: '' };
      } catch (error) {
        if (error instanceof ApiException && [404, 409].includes(error.statusCode ?? 0))
          return { invitation: undefined, refusal: error.message };
        throw error;
      }
    };
    await this.loading.run(ask, (answer) => Object.assign(this, answer));
  }

  async enter(): Promise<void> {
    const { invitation, saving } = this;
    const isIn = await saving.run(() => enterByLink(this.page.props.code, this.name.trim()));
    if (!isIn || !invitation || !this.page.shown) return;
    const room = { roomId: invitation.roomId, roomTitle: invitation.groupTitle };
    if (apiClient.isLoggedIn) return navigator.replace('calls/VoiceRoomScreen', room);
    await navigator.push('calls/VoiceRoomScreen', room);
    await this.load();
  }
}
