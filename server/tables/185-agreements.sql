-- What newcomers agree to: the terms, and the conduct that goes with their role. What is not there is not asked for.
create table agreements (
  id int generated always as identity primary key,
  kind text not null unique check (kind in ('terms', 'ibo', 'trainee'))
);

create table agreement_texts (
  agreement_id int not null references agreements on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  content text not null default '',
  primary key (agreement_id, language)
);
