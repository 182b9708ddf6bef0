#!/bin/bash
# Tries ./run under difficult conditions, with a tiny game in place of the real one. usage: tests/commands.sh
cd "$(dirname "$0")/.." || exit
folder=$(mktemp -d) failed=0
trap 'rm -r "$folder"' EXIT
chmod 755 "$folder"
game="$folder/the game"
mkdir -p "$game"/{tools,saves,src/client,services}
cp run CMakePresets.json "$game"
cp tools/build.sh tools/packages.txt tools/batches.cmake "$game/tools"
cp src/client/options.cpp "$game/src/client"
cp services/main.cpp "$game/services"
touch "$game/tools/code.cpp"
cat >"$game/CMakeLists.txt" <<'END'
cmake_minimum_required(VERSION 3.20)
project(tiny CXX)
option(UNITY "" ON)
include(tools/batches.cmake)
add_library(code OBJECT ${CMAKE_SOURCE_DIR}/tools/code.cpp)
compile_in_batches(code)
execute_process(COMMAND sh -c "$ENV{WHILE_CONFIGURING}")
foreach(program client game_service)
  configure_file(${program} ${program} COPYONLY)
  add_custom_target(${program})
  add_dependencies(${program} code)
endforeach()
END
cat >"$game/client" <<'END'
#!/bin/sh
echo "plays $*"
exec sleep "${TIME:-0}"
END
cat >"$game/game_service" <<'END'
#!/usr/bin/env python3
import select, socket, sys
port = int(sys.argv[sys.argv.index('--port') + 1]) if '--port' in sys.argv else 0
service = socket.create_server(('127.0.0.1', port))
print(f'http://127.0.0.1:{service.getsockname()[1]} 10001', flush=True)
reader = select.poll()
reader.register(1, 0)
reader.poll()
END
chmod +x "$game/client" "$game/game_service"

try() { # what should happen, the pattern that the last printed line must match, the command
    local said
    said=$("${@:3}" 2>&1)
    [[ ${said##*$'\n'} == $2 ]] || { echo "failed: $1"; echo "$said" | head -5; failed=1; }
}

told=$(timeout 20 sh "$game/run" --help)
for option in $(cat run src/client/options.cpp services/main.cpp | grep -oe '--[a-z][a-z-]*' | grep -vxe --help | sort -u); do
    [[ $told == *" $option "* ]] || { echo "--help doesn't mention $option"; failed=1; }
done
[ ! -e "$game/build" ] || { echo "--help built the game"; failed=1; }

for start in first second; do
    touch -d '2 hours' "$game/CMakeLists.txt"
    try "the $start start succeeds even if the files are from the future" 'plays *' "$game/run"
done

mkdir "$folder/bin"
printf '#!/bin/sh\ncase $* in *update) exit 100 ;; esac\n' >"$folder/bin/apt-get"
printf '#!/bin/sh\nexec "$@"\n' >"$folder/bin/sudo"
chmod +x "$folder"/bin/*
echo 'build a-missing-package' >>"$game/tools/packages.txt"
PATH=$folder/bin:$PATH try 'packages are installed even if one of their sources is gone' 'plays *' "$game/run"
printf '#!/bin/sh\nexit 100\n' >"$folder/bin/apt-get"
PATH=$folder/bin:$PATH try 'players are asked about the internet connection' '*internet connection?' "$game/run"
cp tools/packages.txt "$game/tools"
printf '#!/bin/sh\ncase $* in *.lock) rm index.lock ;; esac\nexec /usr/bin/touch "$@"\n' >"$folder/bin/touch"
chmod +x "$folder/bin/touch"
touch -d '2 hours' "$game/index.lock"
PATH=$folder/bin:$PATH "$game/run" >/dev/null
try "a lock that Git has just removed doesn't come back" '' find "$game" -name index.lock
rm "$folder/bin/touch"
printf '#!/bin/sh\nexit 71\n' >"$folder/bin/flock"
chmod +x "$folder/bin/flock"
PATH=$folder/bin:$PATH try 'the game starts even on a network drive without locks' 'plays *' "$game/run"
printf '#!/bin/sh\nkill -${SIGNAL:-KILL} $PPID\n' >"$folder/bin/sync"
chmod +x "$folder/bin/sync"
PATH=$folder/bin:$PATH try 'the game does not wait for the disk if nothing was built' 'plays *' "$game/run"
touch "$game/CMakeLists.txt"
SIGNAL=TERM PATH=$folder/bin:$PATH "$game/run" >/dev/null 2>&1
try 'a build is kept even if it is interrupted while it waits for the disk' '' find "$game/build" -name unfinished

mkdir "$game/build/debug/running_game.1.1"
touch "$game/build/debug/running_game.1.1/client" # a name that is needed elsewhere
ln -s nowhere "$game/build/debug/running_game.2.2"
try 'files left by other games do not prevent a start' 'plays *' "$game/run"
try 'a game that has ended cannot be joined' '--join needs a*game*' "$game/run" --join
for options in '' --grown --join; do
    TIME=1m "$game/run" $options >"$folder/started$options" &
    games+=($!)
    for _ in {1..100}; do [ -s "$folder/started$options" ] || sleep 0.1; done
done
read -r _ _ address _ <"$folder/started"
try 'a second player finds the saved game, even beside a later one' "plays --data * --entry-meta $address/join *" \
    cat "$folder/started--join"
try 'a third player does not take the place of the second one' 'The second player is already*' "$game/run" --join
kill "${games[@]}"
wait "${games[@]}" 2>/dev/null
for other in --new-player --grown "--save $folder/other.town"; do
    try "a game with $other does not use the port of the saved game" "plays !(*$address *)" "$game/run" $other
done
try 'a second player finds a restarted game again' "plays --entry-meta $address *" "$game/run"

for spoilt in '' '\0\0\0\0\0\n' '43\xff\n' '99999\n' '123456789012345678901\n'; do
    printf "$spoilt" >"$game/saves/my.town.port"
    try "the game starts even if a power cut has left '$spoilt' as the last port" 'plays --entry-meta http*' "$game/run"
done

mv "$game" "$folder/moved"
game=$folder/moved
WHILE_CONFIGURING='kill $PPID' "$game/run" 2>/dev/null
try 'a moved folder is rebuilt, even after an interruption' 'plays *' "$game/run"

touch "$game/CMakeLists.txt"
{ WHILE_CONFIGURING='kill -KILL 0' setsid -w "$game/run"; } 2>/dev/null
object=$(find "$game/build" -name '*.o')
touch -r "$object" "$folder/then"
truncate -s 0 "$object" # a power cut may leave files like this one, which Ninja considers complete
touch -r "$folder/then" "$object"
mkdir -p "$game/build/debug/art/drawings"
touch "$game/build/debug/art/drawings/sheet.svg" # while it exists, its picture isn't painted again
"$game/run" >/dev/null 2>&1
try 'everything is built again after a power cut' '' find "$object" "$game/build/debug/art" -type f -empty

rm -r "$game/build"
mkdir "$folder/elsewhere"
ln -s "$folder/elsewhere" "$game/build"
try 'the folder "build" may be a link' 'plays *' "$game/run"

chmod -x "$game"/{run,tools/build.sh,build/debug/client}
try 'the game starts with sh even if a copy has lost its permissions' 'plays *' sh "$game/run"

for name in 'C#' 'a"b' 'for $us' 'games [new]'; do
    mkdir "$folder/$name"
    cp -r "$game" "$folder/$name"
    try "$name is refused" 'Nothing can be built in *' "$folder/$name/moved/run"
done

if [ $EUID = 0 ]; then
    chown nobody "$folder"
    try 'players are told how to get a folder back that they have cloned with sudo' '* belongs to root.*sudo chown *' \
        setpriv --reuid nobody --clear-groups "$game/run"
    chown -R nobody "$game" "$folder/elsewhere"
    touch "$game/saves/my.town"
    try 'players are told how to get their files back from root' 'saves/my.town belongs to root.*sudo chown * nobody *' \
        setpriv --reuid nobody --clear-groups "$game/run"
    chown daemon "$game/saves/my.town"
    chmod 600 "$game/saves/my.town"
    try 'players are not told to take the town of another user' '*my.town belongs to daemon.*./run --save *' \
        setpriv --reuid nobody --clear-groups "$game/run"
    echo 'build a-missing-package' >>"$game/tools/packages.txt"
    printf '#!/bin/sh\nexit 1\n' >"$folder/bin/sudo"
    PATH=$folder/bin:$PATH try 'players who cannot use sudo are told what to enter' 'su - -c *a-missing-package*' \
        setpriv --reuid nobody --clear-groups "$game/run"
fi
exit $failed
