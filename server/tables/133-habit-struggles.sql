-- What members told their mentor when a habit got hard, and the answer.
create table habit_struggles (
  id int generated always as identity primary key,
  challenge_id int not null references habit_challenges on delete cascade,
  -- The day of the challenge, from 1.
  day int not null,
  text text not null,
  told_at timestamptz not null default now(),
  reply text,
  replied_by int references members on delete set null,
  replied_at timestamptz
);
create index on habit_struggles (challenge_id);
create index on habit_struggles (id) where reply is null;
