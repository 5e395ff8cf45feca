import { choice, day, type FieldsOf, text } from '../fields';

export const dreamFields = {
  title: text(200),
  description: text(5000),
  category: choice(['family', 'car', 'house', 'travel', 'business', 'others'], 'others'),
  /** The last day of the year that the member aims at. */
  target_date: day(),
};
export type DreamFields = FieldsOf<typeof dreamFields>;
export type DreamCategory = DreamFields['category'];

export const mostPhotos = 10;

export interface ListedDream extends DreamFields {
  id: number;
  completed: boolean;
  /** The first is the cover. */
  image_list: { url: string; full_url: string }[];
  /** The film where there is no photo. */
  image_full_url: string;
  video_full_url: string;
  /** Its film has not arrived. */
  awaits_film: boolean;
  created_at: string;
}
