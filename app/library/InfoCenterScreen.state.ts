/*
 * Holds the info center's entries, sorted by kind, with the member's right to edit them, and
 * carries out what can be done with an entry. Reading and changing both end in `applyInfoItems`,
 * which replaces the lists, the right and the scope together from one server answer. A change also
 * stores its answer under the same endpoint that reading uses, so no second request is needed
 * after it.
 */
import { type FieldsOf, namesOf } from '../../common/fields';
import { isObject, type Json, type JsonOf, toObjects, toText } from '../../common/json';
import { type InfoFields, type InfoKind, infoKinds, infoTexts, type ListedInfo } from '../../common/library/infoCenter';
import { phonesIn } from '../../common/phones';
import { ApiException, apiPost } from '../core/api';
import { ask } from '../core/ask';
import { showChoices } from '../core/choices';
import { Form } from '../core/Form';
import { keepAnswer, readAgain } from '../core/lastAnswers';
import { Loading, messageOf } from '../core/loading';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { share } from '../core/share';
import { showFailure, showFloatingSnack } from '../core/snack';
import { unlessGone } from '../core/unlessGone';
import { openLink } from '../platform/links';
import { infoCenterText as text } from './InfoCenterScreen.texts';
import { showInfoEditor } from './InfoEditor';

export interface InfoItem extends InfoFields {
  id: unknown;
  isTeam: boolean;
  editable: boolean;
}

const textNames = namesOf(infoTexts);
/**
 * Goes by the names in `infoTexts`, not by the keys of the item, so even `{}` gives an object with
 * each text field present. The editor relies on this for a new entry.
 */
const textsOf = (item: JsonOf<ListedInfo>) =>
  Object.fromEntries(textNames.map((name) => [name, toText(item[name])])) as FieldsOf<typeof infoTexts>;

const endpoint = '/v1/info_center/items.php';

export class InfoCenterScreenState {
  items: Record<InfoKind, InfoItem[]> = { branch: [], support: [], link: [] };
  canEdit = false;
  /** Whether all members see what this one adds, or the own team. */
  scope = 'team';
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    onSeenAgain(this.page, this.fetchInfoItems);
    return this.fetchInfoItems();
  }

  fetchInfoItems() {
    // `applyInfoItems` is handed over as a bare reference, as `fetchInfoItems` is elsewhere, so
    // both need to be bound to this instance: they use `this`.
    return readAgain(this.loading, endpoint, this.applyInfoItems);
  }

  private applyInfoItems({ data, can_edit, scope }: Json) {
    // Each kind is assigned anew, so entries that the answer no longer has disappear. If `data` is
    // no object, `toObjects` gets `false` rather than a property read that could throw.
    for (const kind of infoKinds)
      this.items[kind] = toObjects(isObject(data) && data[kind]).map((item: JsonOf<ListedInfo>) => ({
        ...textsOf(item),
        kind,
        id: item.id,
        isTeam: item.scope === 'team',
        editable: item.editable === true,
      }));
    // Only a literal `true` allows editing; a missing value, 1 or "true" does not.
    this.canEdit = can_edit === true;
    this.scope = toText(scope ?? 'team');
  }

  get isEmpty(): boolean {
    return infoKinds.every((kind) => !this.items[kind].length);
  }

  /** The answer has all entries as they are then. */
  private async postInfoCenterChange(body: object, done: string) {
    // When the request fails, nothing below runs: the lists and the stored answer stay as they
    // were, and the error goes to the caller.
    const answer = await apiPost(endpoint, body);
    keepAnswer(endpoint, answer);
    this.applyInfoItems(answer);
    showFloatingSnack(done);
  }

  /** Without an item it is a new one. */
  openInfoEditor(kind: InfoKind, item?: InfoItem) {
    // Each entry has its own form name, such as `info_entry_7`, apart from the one for a new
    // entry, so the two are not taken for the same form.
    const name = item ? `info_entry_${item.id}` : 'info_entry';
    const form = new Form<InfoFields>(name, { kind, ...textsOf(item ?? {}) });
    return showInfoEditor(text(item ? 'edit' : 'add'), form, async () => {
      // A title of spaces alone counts as missing. Throwing here stops the save before anything is
      // posted.
      if (!form.fields.title.trim()) throw new ApiException(text('need_title'));
      const post = (fields: Json) => this.postInfoCenterChange({ action: 'save', ...fields }, text('saved'));
      await form.save(item?.id, post);
    });
  }

  async deleteInfoItem({ id, title }: InfoItem) {
    if (!(await ask({ title: text('del_q'), text: title, no: text('cancel'), yes: text('delete') }))) return;
    try {
      // The deletion is already under way when `unlessGone` gets its promise; `fetchInfoItems`
      // goes along as a function, for it to call.
      await unlessGone(this.postInfoCenterChange({ action: 'delete', id }, text('deleted')), this.fetchInfoItems);
    } catch (error) {
      showFailure(messageOf(error));
    }
  }

  openInfoLink(address: string) {
    if (!openLink(address)) showFloatingSnack(text('err_open'));
  }

  /** A branch may have several numbers in its field. */
  async callInfoItem({ title, phone }: InfoItem) {
    const numbers = phonesIn(phone);
    // The choice appears only for two or more numbers; otherwise the whole field is used as it
    // stands. Without a chosen number nothing is opened. Spaces are removed for the address: "*80
    // 4#" becomes `tel:*804%23`.
    const chosen =
      numbers.length > 1
        ? await showChoices(
            title,
            numbers.map((key) => ({ key, label: key })),
          )
        : phone;
    // Short numbers may end in "#", which would begin another part of the address.
    if (chosen) this.openInfoLink(`tel:${chosen.replace(/\s/g, '').replaceAll('#', '%23')}`);
  }

  shareInfoItem({ title, subtitle, phone, email, hours, url, map_url }: InfoItem) {
    // Empty fields leave an empty string here, which the filter below drops. The blank line before
    // the last one is added after the filter, so it stays.
    const lines = [
      `📍 ${title}`,
      subtitle,
      phone && `📞 ${phone}`,
      email && `✉️ ${email}`,
      hours && `🕘 ${hours}`,
      url && `🔗 ${url}`,
      map_url && `🗺️ ${map_url}`,
    ];
    return share([...lines.filter(Boolean), '', 'Quorvella Pro'].join('\n'));
  }
}
