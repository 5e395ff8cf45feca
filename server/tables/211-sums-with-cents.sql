-- Sums and hours are kept as people write them: "1,500.50", an hour and a half.
alter table mental_banks
  alter last_year_income type numeric(15, 2),
  alter future_target type numeric(15, 2);
alter table mental_bank_records
  alter hours type numeric(4, 2)[],
  alter deposit type numeric(15, 2),
  alter cash_deduction type numeric(15, 2);
alter table goals
  alter income type numeric(11, 2),
  alter sales type numeric(11, 2),
  alter bonus_earned type numeric(11, 2);
