-- When somebody last came by a link of this member.
alter table members add column link_used_at timestamptz;
