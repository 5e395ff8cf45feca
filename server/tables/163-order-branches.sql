-- The company's customer service, to which members forward their visitors' orders.
create table order_branches (
  id int generated always as identity primary key,
  place int not null default 0,
  -- A handle without its "@".
  telegram text not null
);

create table order_branch_texts (
  branch_id int not null references order_branches on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  name text not null default '',
  primary key (branch_id, language)
);

-- Where buyers pay the company.
create table order_accounts (
  id int generated always as identity primary key,
  place int not null default 0,
  name text not null,
  number text not null,
  holder text not null
);
