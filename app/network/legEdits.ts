import { makeAutoObservable, when } from 'mobx';
import { type Json, toText } from '../../common/json';
import { type ApiException, apiClient, apiPost, apiUploadBytes, mayPass } from '../core/api';
import { textOf } from '../core/language';
import { messageOf } from '../core/loading';
import { showFailure } from '../core/snack';
import { retry } from '../ui/Loaded';
import { legSettingsText as text } from './LegSettingsScreen.texts';
import type { LegConfig } from './legConfigs';
import { legLabel, type MemberLegs, myLegs } from './myLegs';

const path = '/v1/legs/save.php';

/** By the server's names, only what is there. */
const lookOf = ({ name, color }: Partial<LegConfig>): Json => ({
  ...(name !== undefined && { team_name: name }),
  ...(color !== undefined && { color }),
});

/**
 * Sends what was edited, each leg for itself, and goes on when the screen has closed. What the server has not accepted
 * stays among the edits; after a break of the network it is sent again.
 */
class LegEdits {
  private readonly timers = new Map<number, ReturnType<typeof setTimeout>>();
  private readonly photos = new Map<string, File>();
  private readonly running = new Map<string, Promise<void>>();
  private readonly failed = new Set<number>();
  /** What was sent of a leg and is not answered: it may have arrived. */
  private readonly sent = new Map<number, Json>();
  /** Another phone has changed the same: only the member puts these in its place. */
  private readonly overtaken = new Set<number>();

  constructor(readonly legs: MemberLegs) {
    makeAutoObservable<this, 'timers' | 'photos' | 'sent'>(
      this,
      { legs: false, timers: false, photos: false, sent: false },
      { autoBind: true },
    );
  }

  get waiting(): number[] {
    return Object.keys(this.legs.edits).map(Number);
  }
  get saving(): boolean {
    return this.running.size > 0;
  }
  /** What was tried and would be lost with this page of the app. */
  get hasFailed(): boolean {
    return this.failed.size > 0;
  }

  /** Shows at once, and is sent after so many milliseconds without another edit of the same leg. */
  edit(leg: number, changes: Partial<LegConfig>, pause = 0) {
    this.legs.edits[leg] = { ...this.legs.edits[leg], ...changes };
    this.overtaken.delete(leg);
    clearTimeout(this.timers.get(leg));
    this.timers.set(
      leg,
      setTimeout(() => void this.send(leg), pause),
    );
  }

  /** True when the server has stored it with the leg. */
  editPhoto(leg: number, photo: File): Promise<boolean> {
    const address = URL.createObjectURL(photo);
    this.photos.set(address, photo);
    this.edit(leg, { photo: address });
    return this.send(leg);
  }

  /** True when everything is stored. */
  async sendAll(): Promise<boolean> {
    return (await Promise.all(this.waiting.map(this.send))).every(Boolean);
  }
  /** For when nobody has asked for it, as before the app may end. */
  sendUnasked(): void {
    for (const leg of this.waiting) if (!this.overtaken.has(leg)) void this.send(leg);
  }

  /** True when nothing of this leg is left to send. */
  async send(leg: number): Promise<boolean> {
    clearTimeout(this.timers.get(leg));
    this.failed.delete(leg);
    this.overtaken.delete(leg);
    await Promise.all([this.once('save', leg), this.once('upload', leg)]);
    return !this.legs.edits[leg];
  }

  /** One call of a kind at a time for each leg, so that the last edit is the one that stays. */
  private once(kind: 'save' | 'upload', leg: number): Promise<void> {
    const key = `${kind} ${leg}`;
    const running =
      this.running.get(key) ??
      this[kind](leg)
        .catch((error) => this.fail(leg, error))
        .finally(() => this.running.delete(key));
    this.running.set(key, running);
    return running;
  }

  /** Sends all but a photo that is on its way still, and then what was edited meanwhile. */
  private async save(leg: number) {
    const { legs } = this;
    for (;;) {
      const edits = { ...legs.edits[leg] };
      if (this.photos.has(edits.photo ?? '')) delete edits.photo;
      // Another member may have signed in meanwhile.
      if (!legs.shown || !Object.keys(edits).length) return;
      const { photo } = edits;
      const [look, seen] = [lookOf(edits), lookOf(legs.readOf(leg) ?? {})];
      // Whether what went unanswered before has arrived or not, this takes its place.
      const lost = Object.entries(this.sent.get(leg) ?? {}).filter(([name, value]) => value !== look[name]);
      const was = { ...seen, ...Object.fromEntries(lost) };
      this.sent.set(leg, look);
      try {
        await apiPost(path, { leg_number: leg, ...look, photo_url: photo, was, seen, client_id: `leg ${leg}` });
      } catch (error) {
        if (!mayPass(error as ApiException)) this.sent.delete(leg);
        // The member reads what stands there now: the next try replaces that.
        if ((error as ApiException).statusCode === 409) {
          this.overtaken.add(leg);
          await legs.load();
        }
        const now = legs.edits[leg];
        // Another phone's photo has taken its place on the server: the next try sends the picture again.
        if (photo && now?.photo === photo && (error as ApiException).errors?.photo_url)
          now.photo = legs.sentPhotos[photo] ?? photo;
        throw error;
      }
      this.sent.delete(leg);
      legs.accept(leg, edits);
    }
  }

  /** Sends the chosen picture; its address takes its place, with which the leg is then saved. */
  private async upload(leg: number): Promise<void> {
    const picture = this.legs.edits[leg]?.photo ?? '';
    const photo = this.photos.get(picture);
    if (!photo || !this.legs.shown) return;
    const answer = await apiUploadBytes(
      '/v1/legs/upload_photo.php',
      'photo',
      photo,
      `leg_${leg}_${Date.now()}.jpg`,
      {
        leg_number: String(leg),
      },
      { passing: true },
    );
    const address = toText(answer.data?.photo_url);
    this.legs.sentPhotos[address] = picture;
    const edits = this.legs.edits[leg];
    if (edits?.photo === picture) {
      edits.photo = address;
      await this.once('save', leg);
    }
    // Another may have been chosen meanwhile.
    if (this.legs.edits[leg]?.photo !== picture) return this.upload(leg);
  }

  private fail(leg: number, error: unknown) {
    const edits = this.legs.edits[leg];
    if (!edits || !this.legs.shown) return;
    this.failed.add(leg);
    const isSent = edits.photo && !this.photos.has(edits.photo);
    showFailure(`${legLabel(leg)}: ${text(isSent ? 'photoNotStored' : 'saveFailed')}\n${messageOf(error)}`, {
      seconds: 6,
      action: { label: textOf(retry), run: this.sendAll },
    });
    if (apiClient.reachable && apiClient.currentUser) return;
    const isBack = () => apiClient.reachable && apiClient.currentUser?.id === this.legs.member;
    when(
      () => !this.legs.shown || !this.failed.has(leg) || isBack(),
      () => void (this.failed.has(leg) && this.legs.shown && this.send(leg)),
    );
  }

  discard() {
    for (const timer of this.timers.values()) clearTimeout(timer);
    this.failed.clear();
    this.legs.edits = {};
  }
}

let last: LegEdits | undefined;

/** Of the signed-in member's legs. */
export function legEdits(): LegEdits {
  const legs = myLegs();
  if (last?.legs !== legs) last = new LegEdits(legs);
  return last;
}
