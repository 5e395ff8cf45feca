import { isObject, type Json, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { apiGet } from '../../core/api';

/** What a member writes about themselves, in the order in which it is saved. */
export const hubTexts = [
  'full_name',
  'profile_title',
  'tagline',
  'profession',
  'city',
  'country',
  'phone',
  'bio',
  'handle',
  'intro_video_url',
  'voice_intro_url',
  'whatsapp',
  'telegram',
  'tiktok',
  'youtube',
  'facebook',
  'instagram',
  'linkedin',
  'website',
  'lead_form_title',
] as const;
export type HubText = (typeof hubTexts)[number];

/** What `save` takes. */
export interface HubEditable extends Record<HubText, string> {
  show_phone: boolean;
  profile_public: boolean;
  lead_form_enabled: boolean;
  /** The sections that the public page leaves out. */
  profile_hidden: string[];
  profile_stats: { years: string; trainees: string };
}

/** A piece of the portfolio. */
export interface HubItem {
  /** None for one that has yet to be saved. */
  id?: number;
  kind: string;
  title: string;
  subtitle: string;
  description: string;
  album: string;
  start_year: string;
  end_year: string;
  is_current: boolean;
  visible: boolean;
  /** The main picture as lists show it, and whether there is a film. */
  image: string;
  video: boolean;
  /** As stored, for the editor: the main picture, the others, the film. */
  image_raw: string;
  images_raw: string[];
  media_raw: string;
  links: { label: string; url: string }[];
}

/** What somebody says of the member on their page. */
export interface PageTestimonial {
  id: number;
  /** `text`, `audio` or `video`. */
  kind: string;
  /** `pending` or `approved`. */
  status: string;
  media: string;
  author_name: string;
  author_title: string;
  author_phone: string;
  author_photo: string;
  rating: number;
  body: string;
}

export interface ProfileHubRecord {
  full_name: string;
  title: string;
  cover: string;
  photo: string;
  public_url: string;
  is_leader: boolean;
  views_7d: number;
  leads_30d: number;
  /** Testimonials and bookings that wait for an answer. */
  pending: number;
  items: HubItem[];
  testimonials: PageTestimonial[];
  editable: HubEditable;
  /** The whole answer: the coaching has its own reader. */
  json: Json;
}

const toTexts = (value: unknown): string[] => (Array.isArray(value) ? value.map(toText) : []);

export const readHubItem = (json: Json): HubItem => ({
  ...(toIntOrZero(json.id) > 0 && { id: toIntOrZero(json.id) }),
  kind: toText(json.kind),
  title: toText(json.title),
  subtitle: toText(json.subtitle),
  description: toText(json.description),
  album: toText(json.album),
  start_year: toText(json.start_year),
  end_year: toText(json.end_year),
  is_current: json.is_current === true,
  visible: json.visible !== false,
  image: toText(json.image),
  video: (json.video ?? null) !== null,
  image_raw: toText(json.image_raw),
  images_raw: toTexts(json.images_raw),
  media_raw: toText(json.media_raw),
  links: toObjects(json.links).map(({ label, url }) => ({ label: toText(label), url: toText(url) })),
});

const readTestimonial = (json: Json): PageTestimonial => ({
  id: toIntOrZero(json.id),
  kind: toText(json.kind),
  status: toText(json.status),
  media: toText(json.media),
  author_name: toText(json.author_name),
  author_title: toText(json.author_title),
  author_phone: toText(json.author_phone),
  author_photo: toText(json.author_photo),
  rating: toIntOrZero(json.rating ?? 5),
  body: toText(json.body),
});

function readEditable(json: Json): HubEditable {
  const { years, trainees } = toObject(json.profile_stats);
  return {
    ...(Object.fromEntries(hubTexts.map((key) => [key, toText(json[key])])) as Record<HubText, string>),
    show_phone: json.show_phone === true,
    profile_public: json.profile_public !== false,
    lead_form_enabled: json.lead_form_enabled !== false,
    profile_hidden: toTexts(json.profile_hidden),
    profile_stats: { years: toText(years), trainees: toText(trainees) },
  };
}

export function readProfileHub(json: Json): ProfileHubRecord {
  const insights = toObject(json.insights);
  return {
    full_name: toText(json.full_name),
    title: toText(json.title),
    cover: toText(json.cover),
    photo: toText(json.photo),
    public_url: toText(json.public_url),
    is_leader: json.is_leader === true,
    views_7d: toIntOrZero(insights.views_7d),
    leads_30d: toIntOrZero(insights.leads_30d),
    pending: toIntOrZero(insights.pending) + toIntOrZero(insights.testimonials_pending),
    items: toObjects(json.all_items).map(readHubItem),
    testimonials: toObjects(json.all_testimonials).map(readTestimonial),
    editable: readEditable(toObject(json.editable)),
    json,
  };
}

/** Only the hub's page asks; its tabs are given the record, and a way to have it read again after they changed something. */
export async function fetchProfileHub(): Promise<ProfileHubRecord> {
  const { data } = await apiGet('/v1/profile/hub.php', { action: 'me' });
  if (!isObject(data)) throw new TypeError('the hub is not an object');
  return readProfileHub(data);
}
