-- The history of a prospect shows an appointment by the phone's own clock, so the entry has the moment, not its words.
update prospect_entries set detail = detail - 'time' || jsonb_build_object('next_at', to_char(
  to_timestamp(replace(detail->'time'->>'en', ' · ', ' '), 'Mon DD, YYYY HH12:MI AM')::timestamp
    at time zone 'Africa/Addis_Ababa' at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS"Z"'))
where type = 'presentation' and detail->>'event' = 'booked' and detail ? 'time';
