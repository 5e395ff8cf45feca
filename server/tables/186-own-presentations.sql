-- The leader who has written it for their team; the organisation's own have none.
alter table presentation_steps add column owner_id int references members on delete cascade;
create index on presentation_steps (owner_id);

-- Films that came for steps. Several steps may show the same one; it goes when none does any more.
create table presentation_files (
  path text primary key,
  member_id int references members on delete set null,
  named_at timestamptz not null default now()
);
insert into presentation_files (path)
select distinct film from presentation_step_texts where film like '/uploads/%' and film not like '/uploads/made/%'
on conflict do nothing;
