#!/bin/bash
# Installs the packages that are missing, then builds.
# usage: tools/build.sh FOLDER [CMAKE OPTION…] -- TARGET…
set -euo pipefail
cd "$(dirname "$0")/.."
exec >&2 # standard output belongs to the program that is built

folder=$1 options=()
shift
while [ "$1" != -- ]; do
    options+=("$1")
    shift
done
shift

missing=$(comm -23 <(sort packages.txt) <(dpkg-query -W -f '${Package} ${db:Status-Status}\n' $(<packages.txt) 2>/dev/null |
    sed -n 's/ installed$//p' | sort -u))
if [ -n "$missing" ]; then
    echo "Installing" $missing
    root=()
    if [ "$(id -u)" != 0 ]; then root=(sudo); fi
    "${root[@]}" apt-get -qq update
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=600 \
        install -y --no-install-recommends $missing
fi

[ -f "$folder/build.ninja" ] || cmake -G Ninja -S . -B "$folder" -DCMAKE_BUILD_TYPE=Release "${options[@]}"
exec ninja -C "$folder" "$@"
