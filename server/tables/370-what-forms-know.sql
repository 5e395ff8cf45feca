-- What a form under /admin/ has read of its row, or stored there itself, by the names of its fields. Servers from before,
-- which run beside the new ones while they are replaced in turn, go on with `signs`.
alter table written add column knows jsonb;
