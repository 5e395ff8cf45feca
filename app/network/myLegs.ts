import { makeAutoObservable } from 'mobx';
import type { Json } from '../../common/json';
import type { ListedLeg } from '../../common/network/leg';
import { legLetter, legWords, traineeHubWords } from '../../common/network/legWords';
import { apiClient, onSaved } from '../core/api';
import { textOf } from '../core/language';
import { readAgain } from '../core/lastAnswers';
import { Loading } from '../core/loading';
import { unanswered } from '../core/saves';
import { onBeforeLogout } from '../core/session';
import { defaultLegConfig, fetchLegConfigs, type LegConfig, readLeg } from './legConfigs';

export const lookPath = '/v1/legs/save.php';
export const photoPath = '/v1/legs/upload_photo.php';
/** By the server's names, only what was changed. */
export type LegLook = Partial<Pick<ListedLeg, 'team_name' | 'color'>>;

/** How one member's legs look, read once and followed by every view that names a leg. */
export class MemberLegs {
  /** Until another member's take their place. */
  shown = true;
  /** As the server has them. */
  private stored: Record<number, LegConfig> = {};
  /** What is being typed, or was refused, by leg. */
  edits: Record<number, LegLook> = {};
  /** By leg, the picture that was chosen here last; empty where it was taken away. */
  photos: Record<number, string> = {};
  /** Photos that this phone has sent, by their address: they need not be fetched. */
  private readonly sentPhotos: Record<string, string> = {};
  private running: Promise<unknown> | undefined = undefined;
  readonly loading = new Loading(this);

  constructor(readonly member: number) {
    makeAutoObservable<this, 'running'>(this, { running: false }, { autoBind: true });
  }

  load(): Promise<unknown> {
    const keep = (stored: Record<number, LegConfig>) => void (this.stored = stored);
    this.running ??= readAgain(this.loading, '/v1/legs/get.php', keep, fetchLegConfigs).finally(
      () => (this.running = undefined),
    );
    return this.running;
  }

  /** What was answered to a change, whenever it was sent. */
  take(path: string, answer: Json) {
    const [leg, config] = readLeg(answer);
    this.stored[leg] = config;
    const picture = path === photoPath && this.photos[leg];
    if (picture) this.sentPhotos[config.photo] = picture;
  }

  /** As the server has it; nothing before it has been read. */
  storedLook(leg: number): LegLook {
    const { name: team_name, color } = { ...defaultLegConfig(leg), ...this.stored[leg] };
    return this.loading.done ? { team_name, color } : {};
  }
  /** What is on its way to the server, by leg. */
  get sent(): Record<number, LegLook> {
    return Object.fromEntries(
      unanswered
        .sentTo(lookPath)
        .map(({ leg_number, team_name, color }) => [
          leg_number,
          { ...(team_name !== undefined && { team_name }), ...(color && { color }) },
        ]),
    );
  }

  private get photosOnTheWay(): number[] {
    return unanswered.sentTo(photoPath).map(({ leg_number }) => Number(leg_number));
  }
  get isSending(): boolean {
    return Object.keys(this.sent).length + this.photosOnTheWay.length > 0;
  }

  of(leg: number): LegConfig {
    const config = { ...defaultLegConfig(leg), ...this.stored[leg] };
    const { team_name = config.name, color = config.color } = { ...this.sent[leg], ...this.edits[leg] };
    const chosen = this.photosOnTheWay.includes(leg) ? this.photos[leg] : this.sentPhotos[config.photo];
    return { name: team_name, color, photo: chosen ?? config.photo };
  }

  /** Its colour for lines and letters: lighter where it would vanish on the dark page. */
  accentOf(leg: number): string {
    const { color } = this.of(leg);
    const parts = [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));
    if (Math.max(...parts) > 100) return color;
    return `#${parts.map((part) => Math.round(140 + part * 0.45).toString(16)).join('')}`;
  }

  nameOf(leg: number): string {
    return this.of(leg).name.trim() || legLabel(leg);
  }
}

/** "Leg A", whatever its owner calls it. */
export const legLabel = (leg: number): string =>
  textOf(leg === 5 ? traineeHubWords : legWords, { letter: legLetter(leg) });

let last: MemberLegs | undefined;

/** The signed-in member's. They stay while a session that has ended is begun anew. */
export function myLegs(): MemberLegs {
  const member = apiClient.currentUser?.id ?? last?.member ?? 0;
  if (last?.member !== member) {
    forget();
    last = new MemberLegs(member);
  }
  return last as MemberLegs;
}

function forget() {
  if (last) last.shown = false;
  last = undefined;
}
onBeforeLogout(async () => forget());
onSaved((path, _, { data }) => void ([lookPath, photoPath].includes(path) && myLegs().take(path, data)));
