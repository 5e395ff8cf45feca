import Link from '~icons/ic/round-add-link';
import Copy from '~icons/ic/round-content-copy';
import LinkOff from '~icons/ic/round-link-off';
import Share from '~icons/ic/round-share';
import { guestLinkFields } from '../../../common/calls/guest';
import { ask } from '../../core/ask';
import { Edit } from '../../core/Edit';
import { Loading, Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { block, type Page } from '../../core/page';
import { share } from '../../core/share';
import { showFloatingSnack } from '../../core/snack';
import { copyText } from '../../platform/sharing';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import { chosenIn, switchedIn, typedIn } from '../../ui/fieldsIn';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import rows from '../../ui/rows.module.css';
import css from './VoiceRoomScreen.module.css';
import { guestText, voiceRoomText } from './VoiceRoomScreen.texts';
import { createGuestLink, fetchGuestLinks, type GuestLink, revokeGuestLink } from './voice';

export class GuestLinksState {
  static readonly replaced = ['links'] as const;

  label = '';
  maxUses = 1;
  canSpeak = true;
  links: GuestLink[] = [];
  /** The one that was just made. */
  created = '';
  readonly loading: Loading;
  readonly saving = new Saving();
  private readonly edit = new Edit();

  constructor(readonly page: Page<{ roomId: number }>) {
    this.loading = new Loading(page);
  }
  async start(): Promise<void> {
    await this.loading.run(
      () => fetchGuestLinks(this.page.props.roomId),
      (links) => (this.links = links),
    );
  }

  async createGuestLink(): Promise<void> {
    const label = this.label.trim();
    const wanted = { max_uses: this.maxUses, can_speak: this.canSpeak, ...(label && { label }) };
    await this.saving.run(async () => {
      const { url, links } = await this.edit.add((link) => createGuestLink(this.page.props.roomId, link), wanted);
      this.links = links;
      this.created = url;
      this.label = '';
    });
    if (!this.saving.error) await this.copyGuestLink(this.created);
  }
  async copyGuestLink(link: string): Promise<void> {
    if (await copyText(link)) showFloatingSnack(guestText('g_copied'));
  }
  async revokeGuestLink({ id, uses, url }: GuestLink): Promise<void> {
    const question = { title: guestText('g_revoke_q'), no: voiceRoomText('cancel'), yes: guestText('g_revoke') };
    if (uses && !(await ask(question))) return;
    await this.saving.run(async () => {
      this.links = await revokeGuestLink(this.page.props.roomId, id);
      if (url === this.created) this.created = '';
    });
  }
}

export const usesText = ({ label, uses, maxUses, canSpeak }: GuestLink): string =>
  [label, guestText('g_used', { n: `${uses}/${maxUses}` }), canSpeak ? '🎤' : '🎧'].filter(Boolean).join(' · ');

const GuestLinks = block(GuestLinksState, ({ state }) => {
  const { saving, links, loading } = state;
  const error = saving.error || loading.error;
  return (
    <div class={rows.sheet}>
      <h2 tabIndex={-1} autofocus>
        {guestText('guest')}
      </h2>
      <p class={look.soft}>{guestText('guest_h')}</p>
      <Field
        label={guestText('g_label')}
        {...typedIn(state, 'label')}
        maxLength={guestLinkFields.label.longest}
        autocomplete="off"
      />
      <b>{guestText('g_people')}</b>
      <Pills options={[1, 5, 20, 50, 200].map((people) => [people, people] as const)} {...chosenIn(state, 'maxUses')} />
      <GoldSwitchTile title={guestText('g_speak')} {...switchedIn(state, 'canSpeak')} />
      <Button kind="primary" busy={saving.busy} icon={<Link />} onClick={() => void state.createGuestLink()}>
        {guestText('g_create')}
      </Button>
      <ErrorNote>{error && `⚠️ ${error}`}</ErrorNote>
      {links.length > 0 && <b>{guestText('g_links')}</b>}
      {links.map((link) => (
        <div key={link.id} class={`${css.link} ${link.url === state.created ? css.new : ''}`}>
          <span class={look.grow}>
            <b class={look.oneLine}>{link.url.replace(/^https?:\/\//, '')}</b>
            <small>{usesText(link)}</small>
          </span>
          <button
            type="button"
            class={look.tool}
            aria-label={guestText('g_copy')}
            onClick={() => void state.copyGuestLink(link.url)}
          >
            <Copy />
          </button>
          <button
            type="button"
            class={look.tool}
            aria-label={guestText('g_share')}
            onClick={() => void share(`${guestText('g_msg')}\n${link.url}`)}
          >
            <Share />
          </button>
          <button
            type="button"
            class={look.tool}
            aria-label={guestText('g_revoke')}
            onClick={() => void state.revokeGuestLink(link)}
          >
            <LinkOff />
          </button>
        </div>
      ))}
    </div>
  );
});

export const openGuestLinks = (roomId: number): Promise<void> =>
  navigator.sheet(guestText('guest'), () => <GuestLinks roomId={roomId} />);
