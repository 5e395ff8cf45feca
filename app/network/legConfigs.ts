import { type Json, type JsonOf, toIntOrZero, toText } from '../../common/json';
import type { ListedLeg } from '../../common/network/leg';
import { legColors } from '../../common/network/legWords';

/** How a leg looks to its owner: legs 1 to 4, and the trainee hub as number 5. */
export interface LegConfig {
  /** Empty until the owner gives it one. */
  name: string;
  /** "#" and six digits. */
  color: string;
  photo: string;
}

export const legNumbers = [1, 2, 3, 4, 5] as const;

/** How a leg looks until its owner has changed it. */
export const defaultLegConfig = (leg: number): LegConfig => ({
  name: '',
  color: legColors[leg - 1] ?? '#94A3B8',
  photo: '',
});

/** As the server lists it, with its number. */
export function readLeg(item: Json): [leg: number, config: LegConfig] {
  const { leg_number, team_name, color: given, photo_url }: JsonOf<ListedLeg> = item;
  const leg = toIntOrZero(leg_number ?? item.leg_id ?? item.id);
  const color = toText(given);
  return [
    leg,
    {
      name: toText(team_name ?? item.name ?? item.leg_name),
      color: /^#[0-9a-f]{6}$/i.test(color) ? color.toUpperCase() : defaultLegConfig(leg).color,
      photo: toText(item.photo_full_url ?? photo_url ?? item.image_url),
    },
  ];
}
