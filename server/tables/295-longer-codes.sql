-- Where many codes are asked for in a day, further ones are too long to be guessed.
alter table reset_codes add digits int not null default 6;
