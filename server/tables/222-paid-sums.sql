alter table presentation_orders
  -- What was ordered; its name and price then stand beside it.
  add offer_id int references presentation_offers on delete set null,
  -- The payment's own number, which buyers may tell.
  add pay_ref text not null default '',
  -- However people write the same number.
  add pay_key text generated always as (upper(regexp_replace(pay_ref, '[[:space:]-]', '', 'g'))) stored,
  -- What has really arrived, where a member has said so.
  add paid numeric;
create index on presentation_orders (pay_key) where pay_key <> '';

-- How it stood before a member confirmed a payment: taken back, it stands so again. Empty once something was built on it.
alter table presentation_visitors add before_paid jsonb;
