import { type FieldsOf, file, flag, group, link, list, text } from '../fields';

/** What a member's page shows of their work and life, in the order of the page. */
export const portfolioKinds = [
  'experience',
  'book',
  'company',
  'training',
  'product',
  'award',
  'media',
  'family',
  'photo',
  'video',
  'post',
] as const;
export type PortfolioKind = (typeof portfolioKinds)[number];

export const portfolioFields = {
  title: text(200),
  subtitle: text(200),
  description: text(10_000),
  album: text(100),
  start_year: text(20),
  end_year: text(20),
  is_current: flag(),
  visible: flag(),
  /** The main picture. */
  image_url: file(),
  images: list(12, file()),
  /** A film. */
  media_url: file(),
  links: list(6, group({ label: text(60), url: link() })),
};

export interface PortfolioItem extends Omit<FieldsOf<typeof portfolioFields>, 'image_url' | 'images' | 'media_url'> {
  id: number;
  kind: PortfolioKind;
  /** The main picture as lists show it, and a film where there is one. */
  image: string;
  video: string | null;
  /** As stored, for the editor: the main picture, the others, the film. */
  image_raw: string;
  images_raw: string[];
  media_raw: string;
}
