import { choice, type FieldsOf, text } from '../fields';
import type { ListedMessage } from './message';

/** What those who look after a group have set. */
export const groupFields = {
  title: text(150),
  description: text(500),
  /** Who may write. */
  post_policy: choice(['all', 'admins'], 'all'),
};

export interface ListedGroupMember {
  id: number;
  name: string;
  /** In the organisation. */
  role: string;
  group_role: 'owner' | 'admin' | 'member';
  photo: string;
  online: boolean;
  last_seen: string | null;
}

/** A group has the id of its room. */
export interface ListedGroup extends FieldsOf<typeof groupFields> {
  id: number;
  photo: string;
  my_role: string;
  is_admin: boolean;
  member_count: number;
  online_count: number;
  members: ListedGroupMember[];
  /** The message that stands above the others. */
  pinned: ListedMessage | null;
  /** For those who look after it; empty while it has no link. */
  invite_url: string;
}
