#!/bin/sh
# Puts a copy of the database and of all files into a folder that has the time as its name, and keeps the newest 30.
set -eu
PATH=$PATH:/usr/sbin # cron leaves it out
data=${DATA_DIR:-/var/lib/quorvella}
copies=${COPIES:-/var/backups/quorvella}

umask 077
mkdir -p "$copies"
cd "$copies"
exec 9>lock
flock 9
trap 'rm -rf unfinished' EXIT
rm -rf unfinished
mkdir unfinished
last=$(ls | grep ^2 | tail -n 1)

# The database first: so the files that it names are in the copy.
(cd / && runuser -u postgres -- pg_dump -Fc quorvella) >unfinished/database
# A file that the last copy has, too, takes no room a second time. 24 says that some were cleared meanwhile.
rsync -a --exclude=/incoming ${last:+"--link-dest=$copies/$last/files"} "$data/" unfinished/files || [ $? = 24 ]

sleep 1 # no two have the same name
mv -T unfinished "$(date +%F-%H%M%S)"
ls | grep ^2 | head -n -30 | xargs -r rm -rf
