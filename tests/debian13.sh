#!/bin/bash
# Tries the README's commands on a bare Debian 13 within this system. If that isn't possible, for example without root
# or without its packages, says so and succeeds. usage: tests/debian13.sh
set -e
cd "$(dirname "$(readlink -f "$0")")/.."

# These are kept for the next time: the system with the project's packages, and the compiler's cache.
folder=${XDG_CACHE_HOME:-${HOME:-/root}/.cache}/hollowmere
system=$folder/debian13
ready=$folder/debian13_ready # the checksum of the commands and packages that the system was set up for; written last

leave_out() {
    echo "Not tried on Debian 13: $1" >&2
    exit 0
}

inside() { # runs a command in that system. The mounts disappear when the command ends for any reason
    unshare --mount --pid --fork --kill-child bash -e -c '
        mount -t proc proc "$0/proc"
        mount -t sysfs sys "$0/sys"
        mount -t tmpfs tmp "$0/tmp"
        mount --rbind /dev "$0/dev"
        exec chroot "$0" env -i HOME=/root TERM=dumb PATH=/usr/sbin:/usr/bin:/sbin:/bin CCACHE_DIR=/ccache "$@"' \
        "$system" $(env | grep -E '^(JOBS|https?_proxy)=') bash -c "cd /checkout && $1"
}

remove() { rm -rf --one-file-system "$@"; }

copy_checkout() {
    remove "$system"/{checkout,root}
    mkdir "$system"/{checkout,root}
    tar -c --exclude=./build --exclude=./saves --exclude=./.git . | tar -x -C "$system/checkout"
}

set_up() {
    local log mirror suite=trixie script=/usr/share/debootstrap/scripts
    apt-get -qq update >/dev/null 2>&1 || true # it may have no lists yet
    read -r _ _ _ _ mirror _ < <(apt-cache madison base-files) || leave_out "apt doesn't name the source of packages"
    [[ $mirror != mirror+file:* ]] || read -r mirror _ <"${mirror#*:}" # a list of mirrors
    if [ -e "$script/$suite" ]; then script=; else script+=/sid; fi # an older debootstrap doesn't know the new release
    remove "$ready" "$system"
    log=$(unshare --mount debootstrap --variant=minbase $suite "$system" "$mirror" $script 2>&1) || {
        log=${log##*$'\n'}
        leave_out "${log/\/\/*@/\/\/}" # the mirror's address may contain a password
    }
    copy_checkout
    log=$(inside 'tools/build.sh debug "" run test && apt-get clean' 2>&1) || {
        [[ $log != *"Failed to fetch"* ]] || leave_out "its packages can't be downloaded"
        echo "$log" >&2
        exit 1
    }
    sync -f "$system"
    echo "$wanted" >"$ready"
}

[ $EUID = 0 ] || leave_out "this needs root"
unshare --mount --pid --fork sh -c 'mount -t proc proc /mnt && mount -t sysfs sys /mnt' 2>/dev/null ||
    leave_out "nothing can be mounted here"
tools/build.sh debug "" system || leave_out "debootstrap can't be installed"

mkdir -p "$folder"
exec {turn}<"$folder"
flock -w 5 "$turn" || {
    echo "Waiting for another command that is testing on Debian 13" >&2
    flock "$turn"
}
room=8 # GB
(($(df --output=avail -BG "$folder" | tr -dc 0-9) >= room)) || leave_out "$folder has less than $room GB of free space"

wanted=$(cat run test tools/build.sh tools/packages.txt | sha256sum)
[ -z "$(find "$ready" -mtime +30 2>/dev/null)" ] || remove "$ready" # Debian has newer packages by now
[ "$wanted" = "$(cat "$ready" 2>/dev/null)" ] || set_up
copy_checkout
trap 'remove "$system/checkout"' EXIT
inside './run --headless --until login && ./test'
