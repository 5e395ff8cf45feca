#!/bin/sh
# Puts a back-up in the place of what is there, whole or not at all. The servers have to be stopped. The database that was
# there stays under another name, and no file is deleted.
set -eu
copy=$(realpath "${1:?Which back-up?}")
data=${DATA_DIR:-/var/lib/quorvella}
sleep 1 # no two have the same name
old=quorvella_$(date +%Y%m%d_%H%M%S)

cd /
as_postgres() { runuser -u postgres -- "$@"; }
PGOPTIONS='-c client_min_messages=warning' as_postgres dropdb --if-exists quorvella_new
as_postgres createdb -O quorvella -E UTF8 -l C.UTF-8 -T template0 quorvella_new
as_postgres pg_restore --exit-on-error --no-owner --role=quorvella -d quorvella_new <"$copy/database"
rsync -a --chown="$(stat -c %U:%G "$data")" "$copy/files/" "$data"
as_postgres psql -qc "alter database quorvella rename to $old; alter database quorvella_new rename to quorvella"
echo "Restored. The database that was there is now called $old."
