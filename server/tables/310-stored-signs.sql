-- What a form under /admin/ has stored last, as the signs that it carries: it may come again without having heard of it.
alter table written add signs text not null default '';
