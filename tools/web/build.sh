#!/bin/bash
# Builds the game for browsers. build-web/page then holds all that a web server needs to hand out.
# usage: tools/web/build.sh [TARGET]: dusktide, the page, unless told; bench, the battle's speed in node
set -euo pipefail
cd "$(dirname "$0")/../.."
exec >&2
out=$PWD/build-web tools=$PWD/tools/web target=${1:-dusktide}
tools/install.sh tools/web/packages.txt
tools/build.sh build -- content

configure() { # FOLDER SOURCES OPTION…
    tools/configure.sh "$out/$1" "$2" -DCMAKE_TOOLCHAIN_FILE="$tools/toolchain.cmake" "${@:3}"
}
"$tools/libraries/fetch.sh" "$out/sources"
configure libraries "$tools/libraries" -DSOURCES="$out/sources"
ninja -C "$out/libraries"
configure game . -DBUILT_LIBRARIES="$out/libraries"
ninja -C "$out/game" "$target"
[ "$target" != dusktide ] || "$tools/pack.py" build/content "$out/game" "$out/packed" "$out/page"
