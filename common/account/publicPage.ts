import { type FieldsOf, file, flag, group, link, list, text } from '../fields';
import type { PortfolioItem } from './portfolio';
import { profileFields } from './profile';
import type { PageTestimonial } from './testimonial';

/** What a member's public page says and shows. */
export const pageFields = {
  profile_title: text(200),
  tagline: text(200),
  profession: text(100),
  bio: text(10_000),
  intro_video_url: file(),
  voice_intro_url: file(),
  // Here a name or a number will do for an address.
  whatsapp: text(200),
  telegram: text(200),
  tiktok: text(200),
  youtube: text(200),
  facebook: text(200),
  instagram: text(200),
  linkedin: text(200),
  website: link(),
  lead_form_title: text(200),
  show_phone: flag(),
  profile_public: flag(),
  lead_form_enabled: flag(),
  /** The sections that the public page leaves out. */
  profile_hidden: list(20, text(40)),
  /** Years of experience and people trained, as the member writes them. */
  profile_stats: group({ years: text(20), trainees: text(20) }),
};

/** All that the profile hub saves. */
export const hubFields = { ...profileFields, ...pageFields };
export type HubEditable = FieldsOf<typeof hubFields>;

/** The profile hub's record, without what other features have there. */
export interface ListedHub {
  full_name: string;
  title: string;
  cover: string;
  photo: string;
  public_url: string;
  is_leader: boolean;
  /** Other features' `pending` tells how many wait for an answer. */
  insights: { views_7d: number; leads_30d: number; testimonials_pending: number; pending?: number };
  all_items: PortfolioItem[];
  all_testimonials: PageTestimonial[];
  editable: HubEditable;
}
