/*
 * Turns the JSON that the API gives for a member's hub into a record with fixed types.
 * fetchProfileHub asks for it and hands the object to readProfileHub, which passes the portfolio,
 * the testimonials and the editable fields on to readers of their own. The record and testimonial
 * types are taken from what the readers return, so a change there changes them too. Nothing is
 * kept between calls: another read builds another record.
 */
import type { PortfolioItem } from '../../../common/account/portfolio';
import { type HubEditable, hubFields, type ListedHub } from '../../../common/account/publicPage';
import type { PageTestimonial } from '../../../common/account/testimonial';
import { longestOf, namesOf } from '../../../common/fields';
import { isObject, type Json, type JsonOf, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { apiGet } from '../../core/api';

/**
 * Fields whose value is not a string map to never, and never drops out of the union when the type
 * is indexed by its own keys. So show_phone, a boolean, is no HubText.
 */
export type HubText = {
  [Name in keyof HubEditable]: HubEditable[Name] extends string ? Name : never;
}[keyof HubEditable];
/** What a member types about themselves. */
export const hubTexts = namesOf(hubFields).filter((name): name is HubText => longestOf(hubFields[name]) > 0);

/** A piece of the portfolio. */
export interface HubItem extends Omit<PortfolioItem, 'id' | 'kind' | 'video'> {
  /** None for one that has yet to be saved. */
  id?: number;
  kind: string;
  /** Whether there is a film. */
  video: boolean;
}

export type ProfileHubRecord = ReturnType<typeof readProfileHub>;

/** What somebody says of the member on their page. */
export type HubTestimonial = ReturnType<typeof readTestimonial>;

const toTexts = (value: unknown): string[] => (Array.isArray(value) ? value.map(toText) : []);

/**
 * Flags that are missing do not all fall the same way: an item without visible counts as visible,
 * one without is_current is not current. An id of 0 or less leaves the property out altogether, so
 * a new item has no id at all.
 */
export const readHubItem = (json: JsonOf<PortfolioItem>): HubItem => ({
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

/**
 * The 5 stands in for a rating that is missing or null, before the conversion: a rating of 0 stays
 * 0.
 */
const readTestimonial = (json: JsonOf<PageTestimonial>) => ({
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

/**
 * A phone number shows only on a plain true, while the page and its lead form are on unless the
 * answer says false.
 */
function readEditable(json: JsonOf<HubEditable>): HubEditable {
  const { years, trainees }: JsonOf<HubEditable['profile_stats']> = toObject(json.profile_stats);
  return {
    ...(Object.fromEntries(hubTexts.map((key) => [key, toText(json[key])])) as Record<HubText, string>),
    show_phone: json.show_phone === true,
    profile_public: json.profile_public !== false,
    lead_form_enabled: json.lead_form_enabled !== false,
    profile_hidden: toTexts(json.profile_hidden),
    profile_stats: { years: toText(years), trainees: toText(trainees) },
  };
}

/**
 * With 2 in pending and 3 in testimonials_pending the record says 5. Its json is the very object
 * that was passed in, not a copy.
 */
export function readProfileHub(json: Json & JsonOf<ListedHub>) {
  const insights: JsonOf<ListedHub['insights']> = toObject(json.insights);
  return {
    full_name: toText(json.full_name),
    title: toText(json.title),
    cover: toText(json.cover),
    photo: toText(json.photo),
    public_url: toText(json.public_url),
    is_leader: json.is_leader === true,
    views_7d: toIntOrZero(insights.views_7d),
    leads_30d: toIntOrZero(insights.leads_30d),
    /** Testimonials and bookings that wait for an answer. */
    pending: toIntOrZero(insights.pending) + toIntOrZero(insights.testimonials_pending),
    items: toObjects(json.all_items).map(readHubItem),
    testimonials: toObjects(json.all_testimonials).map(readTestimonial),
    editable: readEditable(toObject(json.editable)),
    /** The whole answer: the coaching has its own reader. */
    json,
  };
}

/** Only the hub's page asks; its tabs are given the record, and a way to have it read again after they changed something. */
export async function fetchProfileHub(): Promise<ProfileHubRecord> {
  const { data } = await apiGet('/v1/profile/hub.php', { action: 'me' });
  // Narrows the type for readProfileHub; anything but an object rejects the promise, so the caller
  // gets no half-filled record.
  if (!isObject(data)) throw new TypeError('the hub is not an object');
  return readProfileHub(data);
}
