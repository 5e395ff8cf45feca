import { reaction } from 'mobx';
import { type JsonOf, toObjects, toText, wholeNumber } from '../../common/json';
import type { ListedPost } from '../../common/outreach/post';
import { apiGet, apiPost } from '../core/api';
import { resolveMediaUrl } from '../core/media';
import type { Page } from '../core/page';

/** A leader's post to the whole organisation. */
export interface ViralPost {
  id: string;
  title: string;
  description: string;
  /** A picture or a film; empty for a post of words alone. */
  mediaUrl: string;
  badge: string;
  /** The event whose tickets the post sells; empty when there is none. */
  eventCode: string;
  views: number;
  likes: number;
  comments: number;
  myReaction: string | undefined;
  /** The member has had it on the screen. */
  viewed: boolean;
}

/** The latest posts; `limit` of them at most. */
export const fetchViralPosts = async (limit: number): Promise<ViralPost[]> =>
  toObjects((await apiGet('/v1/viral/list.php', { limit, offset: 0 })).data).map(parseViralPost);

/** Counts the post that is on the screen once it has stayed there for a second. */
export function countViews(page: Page<any, any>, shown: () => ViralPost | undefined): void {
  let watching: ReturnType<typeof setTimeout> | undefined;
  const watch = (post: ViralPost | undefined) => {
    clearTimeout(watching);
    if (post) watching = setTimeout(() => void countView(post), 1000);
  };
  page.onClose(reaction(shown, watch, { fireImmediately: true }));
  page.onClose(() => clearTimeout(watching));
}

/** The server counts each member once. */
async function countView(post: ViralPost): Promise<void> {
  if (post.viewed) return;
  post.viewed = true;
  await apiPost('/v1/viral/view.php', { post_id: Number(post.id) }, { background: true }).catch(
    () => (post.viewed = false),
  );
}

/** Descriptions carry tags for machines: "[[SUB:…|BADGE:…]]" is dropped, the first "[[TKT:code]]" names an event. */
export function parseViralPost(json: JsonOf<ListedPost>): ViralPost {
  const words = toText(json.description)
    .replace(/\[\[SUB:[^|\]]*\|BADGE:[^\]]*\]\]\s*/g, '')
    .trim();
  const [ticket, eventCode = ''] = /\[\[TKT:([A-Za-z0-9]+)\]\]/.exec(words) ?? [];
  return {
    id: toText(json.id),
    title: toText(json.title),
    description: ticket ? words.replaceAll(ticket, '').trim() : words,
    mediaUrl: resolveMediaUrl(toText(json.media_full_url)),
    badge: toText(json.badge ?? 'ANNOUNCEMENT').toUpperCase(),
    eventCode,
    views: wholeNumber(json.views),
    likes: wholeNumber(json.likes),
    comments: wholeNumber(json.comments),
    myReaction: toText(json.my_reaction) || undefined,
    viewed: json.viewed === true,
  };
}

const badgeColors: Record<string, string> = {
  'VIP EVENT': '#f59e0b',
  RECOGNITION: '#d4af37',
  TRAINING: '#22d3ee',
  WINNER: '#10b981',
};
export const badgeColor = (badge: string): string => badgeColors[badge] ?? '#8b5cf6';
