import { toObjects } from '../../common/json';
import { legLetter, legWords, traineeHubWords } from '../../common/network/legWords';
import { onSaved } from '../core/api';
import { Followed } from '../core/Followed';
import { textOf } from '../core/language';
import { savedAbout, unsentTo } from '../core/unsent';
import { defaultLegConfig, type LegConfig, readLeg } from './legConfigs';

export const photoPath = '/v1/legs/upload_photo.php';
/** Photos that were chosen here need not be fetched: by how they are named on their way, and then by their address. */
export const pictures: Record<string, string> = {};
// Before the next view is drawn.
onSaved((path, _, { data }) => {
  const picture = path === photoPath && pictures[savedAbout(path, { leg_number: data.leg_number }).photo];
  if (picture) pictures[data.photo_url] = picture;
});

/** How the member's legs look, read once and followed by every view that names a leg. */
export const myLegs = {
  /** Reading brings all that were ever changed, a save its own leg. */
  server: new Followed<Record<number, LegConfig>>('/v1/legs/get.php', {}, ({ data }, known) => ({
    ...known,
    ...Object.fromEntries(toObjects([data].flat()).map(readLeg)),
  })),

  get isSending(): boolean {
    return unsentTo('/v1/legs/').length > 0;
  },

  /** As the server has it. */
  stored: (leg: number): LegConfig => ({ ...defaultLegConfig(leg), ...myLegs.server.known[leg] }),

  of(leg: number): LegConfig {
    const { name, color, photo } = myLegs.stored(leg);
    const saved = savedAbout('/v1/legs/', { leg_number: leg });
    return {
      name: saved.team_name ?? name,
      color: saved.color || color,
      photo: pictures[saved.photo ?? photo] ?? (saved.photo === '' ? '' : photo),
    };
  },

  /** Its colour for lines and letters: lighter where it would vanish on the dark page. */
  accentOf(leg: number): string {
    const { color } = myLegs.of(leg);
    const parts = [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));
    if (Math.max(...parts) > 100) return color;
    return `#${parts.map((part) => Math.round(140 + part * 0.45).toString(16)).join('')}`;
  },

  nameOf: (leg: number): string => myLegs.of(leg).name.trim() || legLabel(leg),
};

/** "Leg A", whatever its owner calls it. */
export const legLabel = (leg: number): string =>
  textOf(leg === 5 ? traineeHubWords : legWords, { letter: legLetter(leg) });
