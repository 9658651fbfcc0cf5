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

tools/install.sh packages.txt
tools/configure.sh "$folder" . "${options[@]}"
exec ninja -C "$folder" "$@"
