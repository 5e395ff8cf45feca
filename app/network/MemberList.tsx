import type { ComponentChildren } from 'preact';
import Groups from '~icons/ic/round-groups';
import { Empty } from '../core/Loaded';
import look from '../core/look.module.css';
import type { TeamMember } from './members';

interface Props<Member> {
  /** Those that fit the chip and the search. */
  members: Member[];
  search: string;
  card: (member: Member) => ComponentChildren;
}

/** The people on the members' dashboard. Its words are English in every language. */
export const MemberList = <Member extends TeamMember>({ members, search, card }: Props<Member>) =>
  members.length ? (
    <div class={look.column}>{members.map(card)}</div>
  ) : (
    <div class={look.card}>
      <Empty icon={<Groups />} title={search ? `No matches for "${search}"` : 'No members in this view'} />
    </div>
  );
