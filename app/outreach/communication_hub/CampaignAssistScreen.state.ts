/*
 * Holds one campaign and leads the member through those still pending, one person at a time. The
 * queue, the current person and whether the member sends at all are derived from `campaign`, so
 * replacing it is what moves the screen on. Opening the other app only sets `opened`; a person
 * leaves the queue when `mark` has posted a status, put it into the local copy and read the
 * campaign again. Marking, cancelling and deleting share one `saving`, whose state also disables
 * the buttons on the screen.
 */
import { fillNames, obstacleTo } from '../../../common/outreach/campaigns';
import { dialable } from '../../../common/phones';
import { apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { linkTo } from '../../core/contacting';
import { readAgain } from '../../core/lastAnswers';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenLater } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import { openLink } from '../../platform/links';
import { copyText } from '../../platform/sharing';
import { followAppointment } from '../../prospects/prospects';
import { fetchCampaign, type HubHistoryEntry, type HubRecipientStatus, hubEndpoint } from './campaigns';
import { hubLabel as text } from './hub.texts';

type Mark = 'sent' | 'skipped' | 'pending' | 'dnc';

/** One campaign; those for the phone's other apps are sent here, one person after another. */
export class CampaignAssistState {
  /**
   * The campaign is assigned as a whole, never edited in place: `mark` builds a new object with a
   * new list of people.
   */
  static readonly replaced = ['campaign'] as const;

  campaign: HubHistoryEntry | undefined = undefined;
  readonly loading: Loading;
  readonly saving = new Saving();
  /** The other app was opened for the current person, and they were not marked since. */
  opened = false;

  constructor(readonly page: Page<{ campaignId: number }>) {
    this.loading = new Loading(page);
  }

  /**
   * `reloadCampaign` is handed over bare here and by the screen, so it must stay bound to its
   * state.
   */
  start() {
    onSeenLater(this.page, this.reloadCampaign);
    return this.reloadCampaign();
  }

  async reloadCampaign(): Promise<void> {
    const { campaignId } = this.page.props;
    const keep = (campaign: HubHistoryEntry) => void (this.campaign = campaign);
    await readAgain(this.loading, `${hubEndpoint}?action=get&id=${campaignId}`, keep, () => fetchCampaign(campaignId));
  }

  /**
   * Keeps the order of `people`, so the first one left is the current one. Empty as long as there
   * is no campaign.
   */
  get pending(): HubRecipientStatus[] {
    return this.campaign?.people.filter(({ status }) => status === 'pending') ?? [];
  }
  get current(): HubRecipientStatus | undefined {
    return this.pending[0];
  }
  /** The message as this person reads it. */
  textFor({ name }: HubRecipientStatus): string {
    return fillNames(this.campaign?.text ?? '', name);
  }
  /** The member sends it, and may. */
  get isAssisted(): boolean {
    // Without a campaign both fields are undefined and would pass every comparison below, hence
    // the `!!this.campaign`.
    const { channel, status } = this.campaign ?? {};
    return !!this.campaign && channel !== 'inapp' && status !== 'scheduled' && status !== 'cancelled';
  }
  /** One SMS or e-mail will do for all who are left: they read the same. */
  get isGroupPossible(): boolean {
    // The finished texts are compared, so one that differs by the name rules the group out.
    // `every` holds for an empty list, which is why a single person left needs the check of
    // `others.length`.
    const [first, ...others] = this.pending;
    const message = first && this.textFor(first);
    const takesMany = this.campaign?.channel === 'sms' || this.campaign?.channel === 'email';
    return takesMany && others.length > 0 && others.every((other) => this.textFor(other) === message);
  }

  async openCurrentDelivery(delivery: HubRecipientStatus): Promise<void> {
    const channel = this.campaign?.channel;
    if (!channel || channel === 'inapp') return;
    // In-app campaigns have returned above, so `app` is simply filled in as false for the check.
    const obstacle = obstacleTo({ ...delivery, app: false }, channel);
    if (obstacle) return showFloatingSnack(text(obstacle));
    const message = this.textFor(delivery);
    // Telegram's links take no text.
    if (channel === 'telegram' && (await copyText(message))) showFloatingSnack(text('copied'));
    // Nobody is marked here: that a link opened does not tell whether the message went out. The
    // flag only makes the button for "sent" stand out.
    if (openLink(linkTo(delivery, channel, message))) this.opened = true;
    else showFloatingSnack(text('cant_open'));
  }

  /**
   * One person is posted as `id: 7`, several as `ids: [7, 8, 9]`. The new reading is awaited
   * inside the run, after the local copy has changed.
   */
  async mark(deliveries: HubRecipientStatus[], status: Mark): Promise<void> {
    const ids = deliveries.map(({ id }) => id);
    const saved = await this.saving.run(async () => {
      const which = ids.length === 1 ? { id: ids[0] } : { ids };
      const { silent } = await apiPost(hubEndpoint, { action: 'mark', ...which, status });
      for (const id of silent ?? []) followAppointment(id);
      // Who was written to must not come up again when the next answer fails.
      const { campaign } = this;
      if (campaign) {
        const people = campaign.people.map((each) => (ids.includes(each.id) ? { ...each, status } : each));
        this.campaign = { ...campaign, people };
      }
      // The flag belonged to the person just marked; left standing, it would highlight the button
      // for the next one.
      this.opened = false;
      await this.reloadCampaign();
    });
    if (!saved) showFailure(`${deliveries.map(({ name }) => name).join(', ')}: ${this.saving.error}`);
  }

  async markDoNotContact(delivery: HubRecipientStatus): Promise<void> {
    if (await this.confirm(`🚫 ${text('dnc')}`, text('dnc_q'))) await this.mark([delivery], 'dnc');
  }

  /** Puts somebody back into the queue. */
  async continueWith(delivery: HubRecipientStatus): Promise<void> {
    // Only a person marked `dnc` needs the question; one who was skipped goes back at once.
    if (delivery.status === 'dnc' && !(await this.confirm(`🚫 ${text('dnc')}`, text('contact_again')))) return;
    await this.mark([delivery], 'pending');
  }

  /**
   * `all` is taken before the other app opens. The campaign may be read again when the member
   * returns, and still exactly those who were in the link get marked.
   */
  async sendToAllAtOnce(): Promise<void> {
    const all = this.pending;
    // The first person's text stands for everybody's, which holds only while `isGroupPossible`
    // does. E-mail addresses go into `bcc`, so the recipients do not see each other.
    const message = encodeURIComponent(all[0] ? this.textFor(all[0]) : '');
    const link =
      this.campaign?.channel === 'sms'
        ? `sms:${all.map(({ phone }) => dialable(phone)).join(',')}?body=${message}`
        : `mailto:?bcc=${encodeURIComponent(all.map(({ email }) => email.trim()).join(','))}&body=${message}`;
    if (!openLink(link)) return showFloatingSnack(text('cant_open'));
    if (await this.confirm(`📤 ${text('group')}`, text('group_q'), 'primary')) await this.mark(all, 'sent');
  }

  async cancelSchedule(): Promise<void> {
    // Its beginning tells which it is; all of a long one would push the question off the screen.
    const [, start = '', rest] = /^(.{0,150})(.*)$/su.exec(this.campaign?.text ?? '') ?? [];
    // Of 200 characters the first 150 are shown with "…"; up to 150, `rest` is empty and so are
    // the dots. The pattern runs across line breaks and does not cut an emoji's surrogate pair in
    // two.
    if (!(await this.confirm(text('cancel_sched'), rest ? `${start}…` : start))) return;
    await this.change('cancel');
    // Also when it was refused, because its time had come.
    await this.reloadCampaign();
  }

  async deleteCampaign(): Promise<void> {
    // The page closes only after a yes and a deletion that went through; otherwise it stays with
    // the campaign still on it.
    if ((await this.confirm(text('delete'), text('delete_q'))) && (await this.change('delete'))) this.page.close();
  }

  private async change(action: 'cancel' | 'delete'): Promise<boolean> {
    const { campaignId: id } = this.page.props;
    const saved = await this.saving.run(() => unlessGone(apiPost(hubEndpoint, { action, id })));
    if (!saved) showFailure(this.saving.error);
    return saved;
  }

  private confirm(title: string, body?: string, kind: 'primary' | 'danger' = 'danger') {
    return ask({ title, text: body, no: text('no'), yes: text('yes'), kind });
  }
}
