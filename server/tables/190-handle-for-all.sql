-- Everybody has a handle: where none is chosen, it is made of the name. Links lead to handles alone.
alter table members drop constraint members_handle_check;
-- At the end a full stop would be taken for the sentence's, and the link would lead nowhere.
alter table members add check (handle ~ '^[a-z0-9_.-]{2,}[a-z0-9_-]$');

-- The name in Latin letters, as links have them: "ዳዊት አለሙ" is "dawit-alemu".
create function in_latin(name text) returns text language sql immutable as $$
  with signs as (
    select place, sign, ascii(sign) - 4608 as at, lag(sign, 1, ' ') over (order by place) as before
    from regexp_split_to_table(normalize(lower(name), nfd), '') with ordinality found (sign, place)),
  sounds as (
    select place, sign, before, at,
      (array['h','l','h','m','s','r','s','sh','q','qw','q','qw','b','v','t','ch','h','hw','n','ny','','k','kw','h','hw',
        'w','','z','zh','y','d','d','j','g','gw','g','t','ch','p','ts','ts','f','p'])[at / 8 + 1] as sound
    from signs)
  select trim('-' from regexp_replace(string_agg(
    case
      when at between 0 and 343 then sound || case at % 8
        when 0 then case when sound in ('', 'h') then 'a' else 'e' end
        when 1 then 'u' when 2 then 'i' when 3 then 'a' when 4 then 'e'
        -- Written alone, but spoken with a vowel where a word begins.
        when 5 then case when sound = '' then 'e' when before = ' ' then 'i' else '' end
        when 6 then 'o' else 'wa' end
      -- Accents, which stand by themselves here, and apostrophes are left out.
      when ascii(sign) between 768 and 879 or sign in ('''', '’', '`', 'ʼ') then ''
      else sign end, '' order by place), '[^a-z0-9]+', '-', 'g'))
  from sounds
$$;

create function give_handle() returns trigger language plpgsql as $$
declare
  latin text := trim('-' from left(in_latin(new.full_name), 30));
  base text := case when latin ~ '[a-z]' and length(latin) >= 3 then latin else 'member' end;
  tries int := 0;
begin
  new.handle := base;
  while exists (select from handles where handle = new.handle) or exists (select from members where handle = new.handle) loop
    new.handle := base || '-' || floor(random() * 10 ^ (2 + tries))::int;
    tries := least(tries + 1, 7);
  end loop;
  return new;
end $$;
create trigger give_handle before insert or update of handle on members
  for each row when (new.handle is null) execute function give_handle();

update members set handle = null where handle is null;
alter table members alter column handle set not null;
