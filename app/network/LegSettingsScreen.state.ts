import { makeAutoObservable } from 'mobx';
import type { ListedLeg } from '../../common/network/leg';
import { type ApiException, apiClient, apiPost, looksOf, mayPass } from '../core/api';
import { ask } from '../core/ask';
import { choosePicture } from '../core/choosePicture';
import { textOf } from '../core/language';
import { messageOf } from '../core/loading';
import type { Page } from '../core/page';
import { onOtherMember } from '../core/session';
import { showFailure, showFloatingSnack } from '../core/snack';
import { staysUnsaved } from '../core/staysUnsaved';
import { unsentTo } from '../core/unsent';
import { onLifeCycle } from '../platform/lifeCycle';
import { retry } from '../ui/Loaded';
import { legSettingsText as text } from './LegSettingsScreen.texts';
import { defaultLegConfig, type LegConfig, legNumbers } from './legConfigs';
import { legLabel, myLegs, photoPath, pictures } from './myLegs';

const lookPath = '/v1/legs/save.php';
/** By the server's names, only what was changed. */
type LegLook = Partial<Pick<ListedLeg, 'team_name' | 'color'>>;

/** What is being typed, or was refused, by leg. What is refused after the page has closed is there when it opens again. */
const typed = makeAutoObservable({ edits: {} as Record<number, LegLook> });
const forget = () => void (typed.edits = {});
onOtherMember(forget);

/** After the last letter of a name. */
const typingPause = 800;

export class LegSettingsScreenState {
  leg: number;
  /** The name as it was typed: it is stored without the space after a word, and the next one may still follow. */
  private written = '';
  private typing: ReturnType<typeof setTimeout> | undefined = undefined;

  /** Opens at the first leg unless another is given. */
  constructor(readonly page: Page<{ leg?: number }>) {
    this.leg = page.props.leg ?? 1;
  }

  get isUnsaved(): boolean {
    return Object.keys(typed.edits).length > 0;
  }
  get config(): LegConfig {
    const config = myLegs.of(this.leg);
    const { team_name = config.name, color = config.color } = typed.edits[this.leg] ?? {};
    return { ...config, name: this.written.trim() === team_name ? this.written : team_name, color };
  }

  start() {
    const { page } = this;
    page.beforeBack = () => {
      this.sendTyped();
      return staysUnsaved(page, this.isUnsaved);
    };
    page.onClose(this.sendTyped);
    page.onClose(forget);
    page.onClose(onLifeCycle((state) => state === 'paused' && this.sendTyped()));
    return myLegs.server.follow(page);
  }

  showLeg(leg: number) {
    this.sendTyped();
    this.leg = leg;
    this.written = '';
  }
  typeName(team_name: string) {
    this.written = team_name;
    typed.edits[this.leg] = { ...typed.edits[this.leg], team_name };
    clearTimeout(this.typing);
    this.typing = setTimeout(this.sendTyped, typingPause);
  }
  private sendTyped() {
    if (this.typing) void this.send(this.leg);
  }
  chooseColor(color: string) {
    void this.send(this.leg, { ...typed.edits[this.leg], color });
  }

  /** Shows at once. It builds on what is on its way, and takes the place of what stands there, whether or not that arrives. */
  private async send(leg: number, look = typed.edits[leg]): Promise<boolean> {
    if (leg === this.leg) this.typing = void clearTimeout(this.typing);
    if (!look) return true;
    delete typed.edits[leg];
    const { of, stored } = myLegs;
    const [was, seen] = [of(leg), stored(leg)].map(({ name: team_name, color }) => ({ team_name, color }));
    const fields = { leg_number: leg, ...look, was, seen, client_id: `leg ${leg}` };
    return this.follow(leg, apiPost(lookPath, fields, { later: true }), look);
  }

  /** Puts a photo in the place of the leg's own, or takes that away. */
  sendPhoto(leg: number, photo?: File): Promise<boolean> {
    if (photo) pictures[String(looksOf(photo))] = URL.createObjectURL(photo);
    const fields = { leg_number: String(leg), is_chosen: 'true', photo: photo ?? '' };
    return this.follow(leg, apiPost(photoPath, fields, { later: true }));
  }

  /** True when the server has it. Without a network it lies on the phone until there is one. */
  private async follow(leg: number, saved: Promise<unknown>, look?: LegLook): Promise<boolean> {
    const { token } = apiClient;
    try {
      await saved;
      return true;
    } catch (error) {
      if (mayPass(error as ApiException) || token !== apiClient.token) return false;
      await myLegs.server.load(); // the member reads what stands there now: the next try replaces that
      const isLast = !unsentTo(lookPath, { leg_number: leg }).length;
      if (look && isLast) typed.edits[leg] = { ...look, ...typed.edits[leg] };
      showFailure(`${legLabel(leg)}: ${text('saveFailed')}\n${messageOf(error)}`, {
        seconds: 6,
        ...(look && { action: { label: textOf(retry), run: () => this.send(leg) } }),
      });
      return false;
    }
  }

  async choosePhoto() {
    const { leg } = this;
    const photo = await choosePicture({ width: 800, height: 800, quality: 80 });
    if (photo && (await this.sendPhoto(leg, photo))) this.tellSaved();
  }

  async removePhoto() {
    const { leg } = this;
    const sure = await ask({
      title: text('confirmRemove'),
      text: text('confirmRemoveMsg'),
      no: text('cancel'),
      yes: text('removePhoto'),
    });
    if (sure) await this.sendPhoto(leg);
  }

  async reset() {
    const sure = await ask({
      title: text('resetDefaults'),
      text: text('resetConfirm'),
      no: text('cancel'),
      yes: text('reset'),
    });
    if (!sure) return;
    for (const leg of legNumbers) {
      const [now, { color }] = [myLegs.of(leg), defaultLegConfig(leg)];
      if (now.name || now.color !== color) void this.send(leg, { team_name: '', color });
      if (now.photo) void this.sendPhoto(leg);
    }
  }

  async save() {
    const saved = await Promise.all(legNumbers.map((leg) => this.send(leg)));
    if (saved.every(Boolean) && !myLegs.isSending) this.tellSaved();
  }
  private tellSaved() {
    showFloatingSnack(text('saved'), { seconds: 2 });
  }
}
