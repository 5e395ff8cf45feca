-- What strangers see, one step after the other, on a member's presentation page.
create table presentation_steps (
  id int generated always as identity primary key,
  place int not null default 0,
  -- For those alone who chose this; none is for everybody.
  path text check (path in ('personal', 'business'))
);

create table presentation_step_texts (
  step_id int not null references presentation_steps on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  title text not null default '',
  content text not null default '',
  -- A file here ("/uploads/…") or an address on the web.
  film text not null default '',
  -- As it is shown: "12:30".
  duration text not null default '',
  primary key (step_id, language)
);

-- Trainings and packages that visitors can buy.
create table presentation_offers (
  id int generated always as identity primary key,
  place int not null default 0,
  kind text not null check (kind in ('training', 'package')),
  price numeric not null default 0 check (price >= 0),
  on_sale boolean not null default true
);

create table presentation_offer_texts (
  offer_id int not null references presentation_offers on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  title text not null default '',
  description text not null default '',
  primary key (offer_id, language)
);
