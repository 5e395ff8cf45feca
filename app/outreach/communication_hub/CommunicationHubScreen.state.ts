/*
 * Holds the page on which a member writes one message to many people, next to the history of
 * earlier campaigns. `start` sets up the keeping of the form, then reads the history and both
 * lists of people. `selection` holds only keys; who is counted and written to is worked out from
 * it, the loaded lists and the channel each time. A sent campaign leads to its own page if the
 * member has to deliver it by hand, otherwise to the history tab, which reads itself again while
 * an in-app campaign is still going out.
 */
import { wallClock } from '../../../common/clock';
import type { FieldsOf } from '../../../common/fields';
import { toObjects } from '../../../common/json';
import { textIncludes } from '../../../common/letters';
import { formatThousands } from '../../../common/money';
import {
  type campaignFields,
  type HubChannel,
  type HubRecipient,
  obstacleTo,
} from '../../../common/outreach/campaigns';
import { phoneIncludes } from '../../../common/phones';
import { ApiException, apiGet, apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { formatShortDateTime } from '../../core/dates';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { readAgain } from '../../core/lastAnswers';
import { Loading, Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenLater } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { showMomentSheet } from '../../ui/MomentSheet';
import { type HubHistoryEntry, hubEndpoint, parseHubHistoryEntry, parseHubRecipient } from './campaigns';
import { hubLabel as text } from './hub.texts';

export type HubTab = 'compose' | 'history';
/**
 * Each word is also the field that holds the list, the `only` parameter of the request and the key
 * in its answer: `load` uses it for all three, so they must stay the same.
 */
export type HubAudience = 'members' | 'prospects';

const minute = 60_000;

export class CommunicationHubState {
  /**
   * These lists are assigned whole with each answer. `selection` is not among them, because
   * `toggle` changes it in place.
   */
  static readonly replaced = ['members', 'prospects', 'history'] as const;

  tab: HubTab = 'compose';
  members: HubRecipient[] = [];
  prospects: HubRecipient[] = [];
  history: HubHistoryEntry[] = [];
  /** The page stands once the members are here: the prospects may be thousands. */
  readonly loading: Record<HubAudience, Loading>;
  readonly historyLoading: Loading;
  readonly sending = new Saving();

  channel: HubChannel = 'inapp';
  audience: HubAudience = 'members';
  /** Of the members: all, a role, or a leg's letter. */
  filter = 'all';
  search = '';
  /** The keys of the chosen people, of both lists. */
  selection = new Set<string>();
  message = '';
  private readonly edit = new Edit(() => ({ text: this.message.trim() }));
  /** When to send it; at once without. */
  schedule: Date | undefined = undefined;
  private lookAgain: ReturnType<typeof setTimeout> | undefined = undefined;

  constructor(readonly page: Page) {
    this.loading = { members: new Loading(page), prospects: new Loading(page) };
    this.historyLoading = new Loading(page);
    // Otherwise a timer still waiting would read the history for a page that is closed.
    page.onClose(() => clearTimeout(this.lookAgain));
  }

  start() {
    keepForm(this.page, { name: 'campaign', edit: this.edit, saving: this.sending, state: this, fields: ['begun'] });
    onSeenLater(this.page, this.loadHubHistory);
    void this.loadHubHistory();
    // Only the people are returned for the caller to wait for; the history loads beside them.
    return this.loadHubPeople();
  }

  /** What is kept of a message on its way to being sent; nothing before there is a text, or somebody to write to. */
  get begun(): Partial<Pick<this, 'channel' | 'audience' | 'message' | 'schedule'>> & { people?: string[] } {
    const { channel, audience, message, schedule, selection } = this;
    return message.trim() || selection.size ? { channel, audience, message, schedule, people: [...selection] } : {};
  }
  /**
   * The array becomes a set again. Without `people` the set is empty, while other fields that are
   * missing keep their present value.
   */
  set begun({ people, ...begun }) {
    Object.assign(this, begun, { selection: new Set(people) });
  }

  /** What was sent without an answer may have arrived: the history is read again each time. */
  async show(tab: HubTab): Promise<void> {
    this.tab = tab;
    if (tab === 'history') await this.loadHubHistory();
  }

  async loadHubPeople(): Promise<void> {
    await Promise.all([this.load('members'), this.load('prospects')]);
  }
  private load(audience: HubAudience) {
    const loading = this.loading[audience];
    const path = `${hubEndpoint}?action=people&only=${audience}`;
    const keep = (people: HubRecipient[]) => {
      this[audience] = people;
      // Applies only to an answer that finds `loading.done` still unset, so a later reading does
      // not take the member away from the list they are looking at.
      if (audience !== 'members' || people.length || loading.done) return;
      // Who has no team yet writes to their prospects.
      this.audience = 'prospects';
      // In-app goes with members only, as in `chooseChannel`, so the channel has to change along
      // with the audience.
      if (this.channel === 'inapp') this.channel = 'whatsapp';
    };
    return readAgain(loading, path, keep, async () => toObjects((await apiGet(path))[audience]).map(parseHubRecipient));
  }

  /** Prospects are to be shown, or were chosen before the app closed, who are not here yet. */
  get lacksProspects(): boolean {
    // A key that begins with `p` is taken for a prospect's. The choice matters even while the
    // members are listed, since `selectedRecipients` draws on both lists and would count too few
    // until the prospects are here.
    const isWanted = this.audience === 'prospects' || [...this.selection].some((key) => key.startsWith('p'));
    return isWanted && !this.loading.prospects.done;
  }

  async loadHubHistory(): Promise<void> {
    // A reading that starts now takes the place of the one still waiting.
    clearTimeout(this.lookAgain);
    await readAgain(this.historyLoading, `${hubEndpoint}?action=history`, ({ data }) => {
      this.history = toObjects(data).map(parseHubHistoryEntry);
    });
    // A message to thousands is still on its way: its figures follow.
    const moves = this.history.some(({ channel, status }) => channel === 'inapp' && status === 'sending');
    // Asks again after three seconds for as long as some in-app campaign is `sending`. The chain
    // ends when none is, or when the page is not shown; `onSeenLater` in `start` is the way back
    // in.
    if (moves && this.page.shown) this.lookAgain = setTimeout(this.loadHubHistory, 3000);
  }

  /**
   * `reachableListed` passes this to `filter` bare, so it must stay bound to its state.
   */
  isReachable(person: HubRecipient): boolean {
    return !obstacleTo(person, this.channel);
  }

  /** Whoever cannot be reached on this channel stays chosen for another, but is neither counted nor written to. */
  get selectedRecipients(): HubRecipient[] {
    // With five chosen and two of them without a usable address, e-mail counts three; back on a
    // channel that reaches all, it is five again without choosing anew.
    return [...this.members, ...this.prospects].filter(
      (person) => this.selection.has(person.key) && this.isReachable(person),
    );
  }

  get listedPeople(): HubRecipient[] {
    const { filter, audience } = this;
    const sought = this.search.trim();
    // `filter` narrows the members only and is held against both role and leg. An empty search
    // lets everybody through, because each string includes the empty one. The number is sought as
    // typed and also by `phoneIncludes`.
    return this[audience].filter(
      ({ type, leg, name, phone, email }) =>
        (audience === 'prospects' || filter === 'all' || type === filter || leg === filter) &&
        (textIncludes(name, sought) ||
          phone.includes(sought) ||
          phoneIncludes(phone, sought) ||
          textIncludes(email, sought)),
    );
  }

  /**
   * Taken from all members, not from the listed ones, so the other legs remain on offer after one
   * was picked. Members without a leg add none.
   */
  get legs(): string[] {
    return [...new Set(this.members.map(({ leg }) => leg).filter(Boolean))].sort();
  }

  get reachableListed(): HubRecipient[] {
    return this.listedPeople.filter(this.isReachable);
  }
  /**
   * `every` is true of an empty list; without the check of the length, a search that finds nobody
   * would count as all chosen.
   */
  get allSelected(): boolean {
    return this.reachableListed.length > 0 && this.reachableListed.every(({ key }) => this.selection.has(key));
  }

  selectAll(): void {
    // Works on a copy and assigns it once. With ten reachable people listed and four of them
    // chosen, the first call adds the other six and the next removes all ten. Those whom the
    // search or filter hides stay as they were.
    const selection = new Set(this.selection);
    const all = this.allSelected;
    for (const { key } of this.reachableListed) all ? selection.delete(key) : selection.add(key);
    this.selection = selection;
  }

  toggle({ key }: HubRecipient): void {
    // `delete` tells whether the key was there; if not, it is added.
    if (!this.selection.delete(key)) this.selection.add(key);
  }

  chooseChannel(channel: HubChannel): void {
    this.channel = channel;
    if (channel === 'inapp') this.audience = 'members';
  }

  async pickScheduleTime(): Promise<void> {
    const { length } = this.selectedRecipients;
    const picked = await showMomentSheet(
      text('pick_time'),
      length ? text('send_n', { n: formatThousands(length) }) : '',
      {
        now: this.schedule,
        save: async (date) => {
          const ahead = date.getTime() - Date.now();
          // Allowed is from 3 minutes to 60 days ahead: at 12:00, a time of 12:02 is refused and
          // 12:05 accepted. The thrown text is the reason for the refusal.
          if (ahead < 3 * minute || ahead > 60 * 24 * 60 * minute) throw new ApiException(text('bad_time'));
        },
      },
    );
    // Leaving the sheet without a time keeps the schedule chosen before.
    if (picked) this.schedule = picked;
  }

  async confirmAndSendCampaign(): Promise<void> {
    // People, text, channel and time are all taken before the question, so what is sent is what
    // the member said yes to, even if the lists change meanwhile.
    const people = this.selectedRecipients;
    const message = this.message.trim();
    if (!message) return showFloatingSnack(text('need_text'));
    if (!people.length) return showFloatingSnack(text('need_people'));
    const { channel, schedule } = this;
    const when = schedule ? `⏰ ${formatShortDateTime(schedule)}` : `⚡ ${text('now')}`;
    const wanted = await ask({
      title: text('confirm_send', { n: formatThousands(people.length) }),
      text: `${text(channel)} · ${when}`,
      no: text('no'),
      yes: text('yes'),
      kind: 'primary',
    });
    if (!wanted) return;
    // The cast keeps the type open. TypeScript does not follow the assignment inside the callback
    // and would otherwise hold `sent` to be undefined for good.
    let sent = undefined as HubHistoryEntry | undefined;
    const accepted = await this.sending.run(async () => {
      const campaign: FieldsOf<typeof campaignFields> = {
        channel,
        text: message,
        keys: people.map(({ key }) => key),
        scheduled_at: schedule ? wallClock(schedule) : null,
      };
      const { data } = await this.edit.add((fields) => apiPost(hubEndpoint, { action: 'create', ...fields }), campaign);
      sent = parseHubHistoryEntry(data);
    });
    // The form is emptied only further down, so after a failure the text and the choice are still
    // there for another try.
    if (!accepted || !sent) return showFailure(this.sending.error);
    // The member may have gone elsewhere while the request ran; a late answer must not open a page
    // over that.
    if (!this.page.shown) return;
    this.selection = new Set();
    this.message = '';
    this.schedule = undefined;
    await this.afterSending(sent);
  }

  private async afterSending(campaign: HubHistoryEntry): Promise<void> {
    const { id, status, channel, counts, scheduled_at } = campaign;
    // Outside the app the server delivers nothing by itself: the member goes on to the campaign's
    // page and sends person by person.
    if (status !== 'scheduled' && channel !== 'inapp') return this.openCampaign(id);
    // Parts that are zero drop out of the message below: with 40 sent, none passed over and 5
    // pending, it has two parts, not three.
    const passedOver = counts.skipped + counts.failed;
    if (status === 'scheduled')
      showFloatingSnack(
        text(channel === 'inapp' ? 'scheduled_ok' : 'scheduled_own', {
          t: scheduled_at ? formatShortDateTime(scheduled_at) : '',
        }),
      );
    else
      showFloatingSnack(
        [
          text('delivered', { n: formatThousands(counts.sent) }),
          passedOver && text('skipped_n', { n: formatThousands(passedOver) }),
          counts.pending && `⏳ ${formatThousands(counts.pending)} ${text('pending')}`,
        ]
          .filter(Boolean)
          .join(' · '),
      );
    await this.show('history');
  }

  /** Its page; what was done there shows in the history, and in who can still be written to. */
  async openCampaign(campaignId: number): Promise<void> {
    await navigator.push('outreach/CampaignAssistScreen', { campaignId });
    if (!this.page.shown) return;
    // `show` also turns to the history tab, so whoever came here from composing finds the campaign
    // there. The people are read again because a mark set on that page can change who may be
    // written to.
    await Promise.all([this.show('history'), this.loadHubPeople()]);
  }
}
