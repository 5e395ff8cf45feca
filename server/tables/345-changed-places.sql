-- When the member last pinned, muted, archived, cleared or removed the chat: what a phone could not send before then is old.
alter table chat_members add changed_at timestamptz;
