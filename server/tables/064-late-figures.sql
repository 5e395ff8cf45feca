-- When the figures of a report were last changed, for those that are written anew long after their day earn no points. A
-- receipt or a word that is added later changes none.
alter table daily_reports add column figures_at timestamptz not null default now();
update daily_reports set figures_at = created_at;

create function note_figures() returns trigger language plpgsql as $$
begin
  if (new.performance, new.sales_actual_usd, new.prospects, new.invitations, new.presentations, new.followups, new.events)
    is distinct from
    (old.performance, old.sales_actual_usd, old.prospects, old.invitations, old.presentations, old.followups, old.events)
  then new.figures_at = now();
  end if;
  return new;
end $$;
create trigger note_figures before update on daily_reports for each row execute function note_figures();

drop index daily_reports_day_member_id_form_performance_sales_actual_u_idx;
create index on daily_reports (day, member_id)
  include (form, performance, sales_actual_usd, prospects, invitations, presentations, followups, events, figures_at);
