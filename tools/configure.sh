#!/bin/bash
# Prepares a folder to build in, unless that was done before with the same sources and options.
# usage: tools/configure.sh FOLDER SOURCES [CMAKE OPTION…]
set -euo pipefail
folder=$1 sources=$(realpath "$2")
shift 2

value() { sed -n "s/^$1:[A-Z]*=//p" "$folder/CMakeCache.txt"; }
is_ready() {
    local option
    for option in "${@#-D}"; do # a program is kept with its path
        [[ $(value "${option%%=*}") = ?(*/)"${option#*=}" ]] || return
    done
}
shopt -s extglob
if [ -f "$folder/build.ninja" ]; then
    if [ "$(value CMAKE_HOME_DIRECTORY)" = "$sources" ]; then
        if is_ready "$@"; then exit; fi
    else
        rm "$folder/CMakeCache.txt" # the whole project was copied, with what is built of the old one
    fi
fi
exec cmake -G Ninja -S "$sources" -B "$folder" -DCMAKE_BUILD_TYPE=Release "$@"
