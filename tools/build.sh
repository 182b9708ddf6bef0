#!/bin/bash
# Installs missing packages and builds: tools/build.sh PRESET TARGET [PURPOSE ...]   (purposes: tools/packages.txt)
set -e -o pipefail
cd "$(dirname "$(readlink -f "$0")")/.."
preset=$1 target=$2
shift 2
misread='[]["#;<>|\]|[$][A-Za-z0-9_{($]' # these characters have a special meaning in CMake, Ninja or ccache
if [[ $PWD =~ $misread ]]; then
    echo "Nothing can be built in $PWD. Move it to a path that contains none of these: # \" \$ ; < > | \\ [ ]" >&2
    exit 1
fi

# Prints nothing unless it fails. apt itself waits for dpkg's lock, but not for the locks of its lists and downloads.
apt_in_turn() {
    local said status give_up=$((SECONDS + 900))
    until said=$(LC_ALL=C "${apt[@]}" "$@" 2>&1); do
        status=$?
        if [[ $said != *"Could not get lock"* ]] || ((SECONDS > give_up)); then
            echo "$said" >&2
            return $status
        fi
        sleep 2
    done
}

packages() { sed -n "s/^$1 //p" tools/packages.txt; }
look_for_packages() { # all at once, because dpkg takes just as long for a single package
    local names=$(packages '[[:lower:]]*')
    installed=" $(dpkg-query -W -f='${db:Status-Status}:${Package} ' ${names//|/ } 2>/dev/null || true)"
}
is_installed() { [[ $installed == *" installed:"@($1)" "* ]]; }

command -v dpkg-query >/dev/null || {
    echo "This needs Debian 12 or 13, or a similar system, because it installs their packages. dpkg wasn't found." >&2
    exit 1
}
look_for_packages

missing=()
for purpose in build "$@"; do
    for package in $(packages "$purpose"); do
        is_installed "$package" || missing+=("${package%%|*}")
    done
done
if [ ${#missing[@]} -gt 0 ]; then
    root=()
    [ $EUID = 0 ] || root=(sudo)
    echo "Installing ${missing[*]}" >&2
    apt=("${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=900)
    # apt returns 100 if one source of packages is gone, but the others may have them all. Other errors come from sudo.
    apt_in_turn update || [ $? = 100 ] || {
        echo "If you can't use sudo, enter the next line and root's password, then try again:" >&2
        echo "su - -c 'apt-get update; apt-get install --no-install-recommends ${missing[*]}'" >&2
        exit 1
    }
    apt_in_turn install -y --no-install-recommends "${missing[@]}" || {
        echo "Not everything could be installed. Is there an internet connection?" >&2
        exit 1
    }
    look_for_packages
fi

[ "$target" ] || exit 0
# After "sudo ./run", some of the user's files may belong to root. After a copy from another computer, they may belong to
# a user that doesn't exist here. Other users may share the folder, so their files remain theirs. The files of running
# games are empty, and can belong to anybody.
foreign=$(find -H build saves ! -uid $EUID \( -uid 0 -o -nouser \) ! -writable ! -path '*/running_game*' \
    -print -quit 2>/dev/null || true)
if [ "$foreign" ] && [ -O . ]; then
    read -r id name < <(stat -Lc '%u %U' "$foreign")
    echo "$foreign belongs to $name. To get it back: sudo chown -R --from=$id $(id -un) ${PWD@Q}" >&2
    exit 1
fi
mkdir -p "build/$preset" 2>/dev/null && [ -w "build/$preset" ] || {
    if [ -O .. ] && [ "$(find . -prune \( -uid 0 -o -nouser \))" ]; then # after "sudo git clone", for example
        echo "$PWD belongs to $(stat -c %U .). To get it back: sudo chown -R $(id -un) ${PWD@Q}" >&2
    else
        echo "$(id -un) can't write to $PWD. A copy of it can be built and played: cp -r ${PWD@Q} ~/hollowmere" >&2
    fi
    exit 1
}
exec {lock}<"build/$preset"
flock -w 5 "$lock" || [ $? != 1 ] || { # if several commands run at the same time, they take turns
    echo "Waiting for another command that is building here" >&2
    flock "$lock"
}
# USB sticks and some archives don't keep the permission to run files. Programs that are already built need it, too.
[ -x tools/build.sh ] || chmod -f +x run test bench tools/build.sh build/*/* || true
# If a build was moved or copied here, it would still use its old path. The cache shows this, so it is removed last.
# If a power cut has ended a build, files that Ninja considers complete may be empty, so everything is built again.
cache=build/$preset/CMakeCache.txt unfinished=build/$preset/unfinished
if [ -e "$unfinished" ] || ! grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$cache"; then
    rm -rf "build/$preset"/{.ninja_log,build.ninja,CMakeFiles,art/drawings} "$cache"
fi
finish() { # waits for the disk only if there are new files, because others may be writing a lot to it
    trap '' HUP INT TERM # otherwise, Ctrl-C would leave the file, and the next start would build everything again
    local new=$(find "build/$preset" -type f -newer "$unfinished" \
        ! -name .ninja_log ! -name 'running_game.*' -print -quit)
    [ -z "$new" ] || sync -f "$unfinished" || true
    rm -f "$unfinished"
}
touch "$unfinished" && trap finish EXIT # if the disk is full, the game still starts

# Because of files from the future, Ninja would run CMake again and again. They get this machine's time, because the
# clock of a network drive may be ahead. Without -c, touch could bring back Git's lock after Git has removed it.
find . -path ./build -prune -o -newermt now -exec touch -cd now {} + || true

work=30 # how many minutes a single core compiles; linking and painting take two more on any computer
[ "$preset" != release ] || work=80
[ -f "build/$preset/build.ninja" ] || echo "Building for the first time: this takes 1 GB of disk space and about" \
    "$((work / $(nproc) + 2)) minutes, or longer on a slow computer" >&2

# CMake adds the tests, and the benchmarks' comparison with Thrift, only if their libraries are installed. If that has
# changed, it runs again.
optional=$(for package in $(packages test) $(packages bench); do ! is_installed "$package" || echo "$package"; done)
if [ ! -f "build/$preset/build.ninja" ] || ! cmp -s "build/$preset/optional_packages" <(echo "$optional"); then
    cmake --preset "$preset" >/dev/null
    echo "$optional" >"build/$preset/optional_packages"
fi

build=(ninja -C "build/$preset" ${JOBS:+-j$JOBS})
if [ -t 2 ]; then
    "${build[@]}" $target >&2
else # without a terminal, prints only what the compiler reports
    "${build[@]}" --quiet $target | sed '/^ninja: \(Entering\|no work\)/d' >&2
fi
