-- What a form under /admin/ has read of its row, or stored there itself, by the names of its fields.
alter table written drop column signs;
alter table written add column knows jsonb;
