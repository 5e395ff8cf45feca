-- A picture in some hundred letters (WebP, base64), shown until the picture itself arrives.
alter table files add column first_look text;
