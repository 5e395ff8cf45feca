import { choice, type FieldsOf, text } from '../fields';
import { badgeWords } from './badges';

/** What leaders write for the viral feed. The photo or film comes with it. */
export const postFields = {
  title: text(200),
  description: text(5000),
  badge: choice(Object.keys(badgeWords) as (keyof typeof badgeWords)[], 'ANNOUNCEMENT'),
};

export interface ListedPost extends FieldsOf<typeof postFields> {
  id: number;
  created_at: string;
  /** Of the picture or film; empty for a post of words alone. */
  media_full_url: string;
  views: number;
  likes: number;
  comments: number;
  my_reaction: 'like' | null;
  /** The member has had it on the screen. */
  viewed: boolean;
}

export const commentFields = { content: text(2000) };

export interface ListedComment extends FieldsOf<typeof commentFields> {
  id: number;
  full_name: string;
  user_photo: string | null;
}
