#!/bin/bash
# Installs those packages of a list that are missing. usage: tools/install.sh LIST
set -euo pipefail
exec >&2

missing=$(comm -23 <(sort "$1") <(dpkg-query -W -f '${Package} ${db:Status-Status}\n' $(<"$1") 2> /dev/null |
    sed -n 's/ installed$//p' | sort -u))
[ -n "$missing" ] || exit 0
echo "Installing" $missing
root=()
if [ "$(id -u)" != 0 ]; then root=(sudo); fi
"${root[@]}" apt-get -qq update
"${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=600 \
    install -y --no-install-recommends $missing
