-- The ranking looks at when a report first came, so that has to stand in the index as well.
drop index daily_reports_day_member_id_form_performance_sales_actual_u_idx;
create index on daily_reports (day, member_id)
  include (form, performance, sales_actual_usd, prospects, invitations, presentations, followups, events, created_at);
