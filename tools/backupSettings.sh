# For back-up and restoring: where files and database are, by the server's own settings. These are read as text and never
# run, for a password may hold any sign.
PATH=$PATH:/usr/sbin # cron leaves it out
umask 077
settings=$(realpath -e "${SETTINGS:-/etc/quorvella.env}")
setting() {
  sed -nE "s/^\s*$1\s*=\s*(.*\S)\s*$/\1/p" "$settings" | tail -n 1 | sed -E "s/^(['\"])(.*)\1$/\2/"
}
decoded() { env printf %b "$(printf %s "$1" | sed 's/\\/\\\\/g; s/%/\\x/g')"; }
fail() {
  echo "$1" >&2
  exit 1
}
trap 'exit 1' HUP INT TERM

data=$(setting DATA_DIR)
data=$(cd "$(dirname "$0")/.." && realpath -e "${data:-data}")
url=$(setting DATABASE_URL)
[ "$url" ] || fail "$settings has no DATABASE_URL. The embedded database lies in $data: stop the server, and copy that folder."

# The address without password and database, which PostgreSQL's programs then take from here: others can read how these are called.
server=$(echo "$url" | sed -E 's|^(\w+://)([^/?@]*@)?([^/?]*)(/[^?]*)?|\1\2\3/|; s|^(\w+://[^:/?@]*):[^/?@]*@|\1@|')
password=$(echo "$url" | sed -nE 's|^\w+://[^:/?@]*:([^/?@]*)@.*|\1|p')
database=$(decoded "$(echo "$url" | sed -E 's|^\w+://[^/?]*/?([^?]*).*|\1|')")
[ -z "$password" ] || export PGPASSWORD="$(decoded "$password")"
export PGOPTIONS='-c client_min_messages=warning'

# As the server does it: as the user whose folder it is.
owner=$(stat -c %U "$data")
on() (
  export PGDATABASE="$1"
  shift
  cd / && runuser -u "$owner" -- "$@" -d "$server"
)

# Both bear the same mark, unless they are from before there were marks.
belongTogether() {
  [ ! -e "$2/database-mark" ] || [ "$(cat "$2/database-mark")" = "$(on "$1" psql -qAtc 'select mark from data_folder')" ]
}
