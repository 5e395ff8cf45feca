#!/bin/sh
# Puts a back-up in the place of what is there, whole or not at all. The servers have to be stopped. The database that was
# there stays under another name, and no file is deleted.
set -eu
copy=$(realpath -e "${1:?Which back-up?}")
. "$(dirname "$0")/backupSettings.sh"
sleep 1 # no two have the same name
old=${database}_$(date +%Y%m%d_%H%M%S)
new=${database}_new

sql() { on postgres psql -qv ON_ERROR_STOP=1 -c "$1"; }
dropNew() { sql "drop database if exists \"$new\""; }
dropNew
trap dropNew EXIT
sql "create database \"$new\" encoding 'UTF8' locale 'C.UTF-8' template template0"
on "$new" pg_restore --exit-on-error --no-owner <"$copy/database"
belongTogether "$new" "$copy/files" || fail "The files in $copy belong to another database. Nothing was restored."
rsync -a --chown="$(stat -c %U:%G "$data")" "$copy/files/" "$data"
sql "alter database \"$database\" rename to \"$old\"; alter database \"$new\" rename to \"$database\""
echo "Restored. The database that was there is now called $old."
