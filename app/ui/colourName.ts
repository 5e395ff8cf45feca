import type { Words } from '../../common/words';
import { textOf } from '../core/language';

/** The colours that members choose from, by their names. */
const named: [colours: string, name: Words][] = [
  ['#131C30 #0F1424 #020617', { am: 'ጥቁር', en: 'Black', om: 'Gurraacha', ti: 'ጸሊም' }],
  ['#EF4444 #F87171', { am: 'ቀይ', en: 'Red', om: 'Diimaa', ti: 'ቀይሕ' }],
  ['#F97316', { am: 'ብርቱካናማ', en: 'Orange', om: 'Burtukaana', ti: 'ኣራንሾኒ' }],
  ['#FACC15 #FFD966 #D4AF37 #B8902A', { am: 'ወርቃማ', en: 'Gold', om: 'Warqee', ti: 'ወርቃዊ' }],
  ['#10B981 #34D399', { am: 'አረንጓዴ', en: 'Green', om: 'Magariisa', ti: 'ቀጠልያ' }],
  ['#60A5FA #22D3EE #06B6D4 #3B82F6 #0EA5E9', { am: 'ሰማያዊ', en: 'Blue', om: 'Cuquliisa', ti: 'ሰማያዊ' }],
  ['#8B5CF6 #7C3AED #6366F1', { am: 'ሐምራዊ', en: 'Violet', om: 'Dhiilgee', ti: 'ሊላ' }],
];

/** For screen readers, with its place among those to choose from: "Green 2". */
export function colourName(colour: string, place: number): string {
  const name = named.find(([colours]) => colours.includes(colour))?.[1];
  return `${name ? textOf(name) : colour} ${place + 1}`;
}
