import { choice, type FieldsOf, text, whole } from '../fields';
import { type SocialSite, socialSites } from '../socialLinks';

const sites = Object.keys(socialSites) as SocialSite[];

/** What a member writes for a page of theirs elsewhere. They post it there themselves. */
export const socialPostFields = { platform: choice(sites), post_text: text(5000) };

export interface ListedSocialPost {
  id: number;
  platform: SocialSite;
  text: string;
  status: 'pending' | 'sent';
}

/** What a drafted post is about, and how it sounds. */
export const draftFields = {
  topic: text(300),
  tone: choice(['inspire', 'educate', 'story', 'invite'], 'inspire'),
  platform: choice(sites, 'facebook'),
};
export type PostTone = FieldsOf<typeof draftFields>['tone'];

/** How many minutes a day a member wants to spend on a platform. */
export const socialLimitFields = { account_id: choice(sites), daily_limit: whole(1, 1440) };

export interface SocialUsageToday {
  /** The platform. */
  account_id: SocialSite;
  minutes_used: number;
  /** 0 where the member has set none. */
  daily_limit: number;
}
