import { apiGet } from '../core/api';
import { toIntOrZero, toObjects, toText } from '../core/json';

/** How a leg looks to its owner: legs 1 to 4, and the trainee hub as number 5. */
export interface LegConfig {
  name: string;
  /** "#" and six digits. */
  color: string;
  photo: string;
}

/** The settings that the server has, by leg number; what it leaves out keeps its look in `known`. */
export async function fetchLegConfigs(known: Record<number, LegConfig>): Promise<Record<number, LegConfig>> {
  const found: Record<number, LegConfig> = {};
  for (const item of toObjects((await apiGet('/v1/legs/get.php')).data)) {
    const number = toIntOrZero(item.leg_number ?? item.leg_id ?? item.id);
    const before = known[number];
    if (!before) continue;
    const color = toText(item.color);
    found[number] = {
      name: toText(item.team_name ?? item.name ?? item.leg_name) || before.name,
      color: /^#[0-9a-f]{6}$/i.test(color) ? color : before.color,
      photo: toText(item.photo_full_url ?? item.photo_url ?? item.image_url ?? before.photo),
    };
  }
  return found;
}
