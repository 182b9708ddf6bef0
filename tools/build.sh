#!/bin/bash
# Installs what is missing, then builds. usage: tools/build.sh PRESET TARGET [PURPOSE ...]   (purposes: tools/packages.txt)
set -e
cd "$(dirname "$0")/.."
preset=$1 target=$2
shift 2

missing=()
for purpose in build "$@"; do
    for package in $(sed -n "s/^$purpose //p" tools/packages.txt); do
        [ "$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
    done
done
if [ ${#missing[@]} -gt 0 ]; then
    echo "Installing ${missing[*]}" >&2
    root=()
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || { echo "Install these as root, then try again: ${missing[*]}" >&2; exit 1; }
        root=(sudo)
    fi
    apt=("${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=900 -o APT::Lock::Timeout=900)
    "${apt[@]}" update >&2
    "${apt[@]}" install -y --no-install-recommends "${missing[@]}" >&2
fi

[ "$target" ] || exit 0
[ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" >/dev/null
quiet=()
[ -t 2 ] || quiet=(-- --quiet)
cmake --build "build/$preset" --target $target ${JOBS:+-j$JOBS} "${quiet[@]}" >&2
