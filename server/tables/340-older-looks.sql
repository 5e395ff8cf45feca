-- Photos that were sent before there were first looks: '' until theirs is made.
update files set first_look = ''
where first_look is null and '/api/v1/files/' || name in (select media from chat_messages where type = 'image');
create index on files (created_at) where first_look = '';
