-- What a model wrote to a leader about a team, for as long as the figures that it speaks of stay the same.
create table team_advice (
  member_id int not null references members on delete cascade,
  -- "all", or "leg" or "member" with its number.
  scope text not null,
  language text not null,
  about jsonb not null,
  advice text not null,
  primary key (member_id, scope, language)
);
