-- A phone that could not send a deletion at once sends it at its next start. What somebody has written there since the tap
-- stays: then the deletion ends with `NEWER`, and the server undoes all of that call. Calls that come late say first how
-- many seconds ago their tap was (`app.ago`).
create function seconds_late() returns interval stable language sql as $$
  select coalesce(nullif(current_setting('app.ago', true), ''), '0')::int * interval '1 second'
$$;

create function note_written() returns trigger language plpgsql as $$
declare
  -- These change by themselves, or say nothing about the thing.
  others text[] = '{reminded_at,announced_at,last_seen,use_count,place,is_missing,pinned,contact,prospect_id,written_at}';
begin
  if tg_op = 'INSERT' or to_jsonb(new) - others <> to_jsonb(old) - others then
    new.written_at = now() - seconds_late();
  end if;
  return new;
end $$;

create function keep_newer() returns trigger language plpgsql as $$
begin
  -- What was written before the tap may have been under way for half a minute.
  if seconds_late() > interval '0' and old.written_at > now() - seconds_late() + interval '30 seconds' then
    raise exception 'It was written since.' using errcode = 'NEWER';
  end if;
  return old;
end $$;

do $$
declare
  name text;
begin
  foreach name in array '{
    tasks, calendar_entries, dreams, life_goals, prospect_entries, sales_scripts, sales_script_texts, posts, social_posts,
    events, event_sessions, ticket_types, event_expenses, documents, document_folders, info_items, info_item_texts,
    academy_lessons, academy_lesson_texts, portfolio_items, testimonials, presentation_visitors}'::text[]
  loop
    execute format('alter table %I add written_at timestamptz', name);
    execute format('create trigger note_written before insert or update on %I for each row execute function note_written()', name);
    execute format('create trigger keep_newer before delete on %I for each row execute function keep_newer()', name);
  end loop;
end $$;
