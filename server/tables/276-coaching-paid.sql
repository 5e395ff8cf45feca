alter table coaching_bookings
  -- What has really arrived, where it is not the price.
  add paid numeric check (paid > 0),
  -- How the booking stood before its payment was confirmed, which can be taken back until the booking goes on.
  add before_paid jsonb,
  -- It follows from what was paid.
  drop leader_amount;
update coaching_bookings set before_paid = jsonb_build_object(
  'status', status, 'pay_status', case when pay_ref <> '' or receipt <> '' then 'pending' else 'unpaid' end)
where pay_status = 'paid' and status = 'pending';
