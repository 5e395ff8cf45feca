import { makeAutoObservable } from 'mobx';
import { legLetter, legWords, traineeHubWords } from '../../common/network/legWords';
import { apiClient } from '../core/api';
import { textOf } from '../core/language';
import { Loading } from '../core/loading';
import { onBeforeLogout } from '../core/session';
import { defaultLegConfig, fetchLegConfigs, type LegConfig } from './legConfigs';

/** How one member's legs look, read once and followed by every view that names a leg. */
export class MemberLegs {
  /** Until another member's take their place. */
  shown = true;
  /** As the server has them. */
  private stored: Record<number, LegConfig> = {};
  /** What was changed on this phone and is not stored yet, by leg: it shows at once. */
  edits: Record<number, Partial<LegConfig>> = {};
  /** Photos that this phone has sent, by their address: they need not be fetched. */
  readonly sentPhotos: Record<string, string> = {};
  private accepted = 0;
  private running: Promise<unknown> | undefined = undefined;
  readonly loading = new Loading(this);

  constructor(readonly member: number) {
    makeAutoObservable<this, 'running' | 'accepted'>(this, { running: false, accepted: false }, { autoBind: true });
  }

  load(): Promise<unknown> {
    this.running ??= this.read().finally(() => (this.running = undefined));
    return this.running;
  }

  private async read() {
    const { accepted } = this;
    await this.loading.run(fetchLegConfigs, (stored) => {
      // An answer from before the last change would bring the old look back.
      if (accepted === this.accepted) this.stored = stored;
    });
  }

  /** As this phone has last read it; nothing before that. */
  readOf(leg: number): LegConfig | undefined {
    return this.loading.done ? { ...defaultLegConfig(leg), ...this.stored[leg] } : undefined;
  }

  of(leg: number): LegConfig {
    const config = { ...defaultLegConfig(leg), ...this.stored[leg], ...this.edits[leg] };
    return { ...config, photo: this.sentPhotos[config.photo] ?? config.photo };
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

  /** The server has stored these edits; those made meanwhile still wait. */
  accept(leg: number, sent: Partial<LegConfig>) {
    this.accepted++;
    this.stored[leg] = { ...defaultLegConfig(leg), ...this.stored[leg], ...sent };
    const waiting = Object.entries(this.edits[leg] ?? {}).filter(
      ([key, value]) => sent[key as keyof LegConfig] !== value,
    );
    if (waiting.length) this.edits[leg] = Object.fromEntries(waiting);
    else delete this.edits[leg];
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
