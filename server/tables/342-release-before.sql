-- The release that still knew these runs on newer tables, too: beside this one while servers restart in turn, and instead
-- of it when somebody goes back. Nothing reads them here.
alter table members add link_used_at timestamptz;
alter table coaching_bookings add leader_amount numeric generated always as (price - platform_fee) stored;
