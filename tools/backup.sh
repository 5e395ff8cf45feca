#!/bin/sh
# Puts a copy of the database and of all files into a folder that has the time as its name, and keeps the newest 30.
set -eu
. "$(dirname "$0")/backupSettings.sh"
copies=${COPIES:-/var/backups/quorvella}

mkdir -p "$copies"
cd "$copies"
exec 9>lock
flock 9
trap 'rm -rf unfinished' EXIT
rm -rf unfinished
mkdir unfinished
last=$(ls | grep ^2 | tail -n 1)

belongTogether "$database" "$data" || fail "$data belongs to another database than DATABASE_URL in $settings. Nothing was copied."
# The database first: so the files that it names are in the copy.
on "$database" pg_dump -Fc >unfinished/database
# A file that the last copy has, too, takes no room a second time. 24 says that some were cleared meanwhile.
rsync -a --exclude=/incoming ${last:+"--link-dest=$copies/$last/files"} "$data/" unfinished/files || [ $? = 24 ]

sleep 1 # no two have the same name
made=$(date +%F-%H%M%S)
mv -T unfinished "$made"
# After a clock that was wrong, the new one may not have the latest name.
ls | grep ^2 | grep -vx "$made" | head -n -29 | xargs -r rm -rf
