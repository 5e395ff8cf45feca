-- What each leader's own academy begins with stands there once.
create unique index on academy_modules (owner_id) where code = 'team';
