-- Two numbers that were written into one field had become a single one. The first stays, the second goes into the notes.
with two as (
  select id, regexp_match(phone, '^(\+?(?:251|0)[79][0-9]{8})\+?(?:251|0)([79][0-9]{8})$') as numbers from prospects
  where length(phone) >= 20
)
update prospects p set
  phone = '+251' || right(two.numbers[1], 9),
  notes = concat_ws(E'\n', nullif(p.notes, ''), '📞 +251' || two.numbers[2]),
  updated_at = now()
from two where two.id = p.id and two.numbers is not null;
