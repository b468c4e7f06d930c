#!/usr/bin/env bash
# Runs ./play for two users with the real servers, and a program that only waits in place of the game.
# usage: play_test.sh PROJECT BUILD_TREE
set -euo pipefail
place=$(mktemp -d)
trap 'kill $(jobs -p) 2>/dev/null || true; wait; rm -rf "$place" || true' EXIT
mkdir -p "$place/My Games/"{tools,tests/journeys/served,build/play}
cp "$1/play" "$place/My Games"
ln -s "$2/server" "$2/package" "$place/My Games/build/play"
cd "$place/My Games"
echo 'set -euo pipefail; install_missing() { :; }; build() { :; }' >tools/common.sh
printf '#!/bin/sh\necho "$@" >"$HOME/arguments"\nexec sleep 300\n' >build/play/hollowmere
chmod +x build/play/hollowmere
unset XDG_DATA_HOME
export DISPLAY=none

play() {
    mkdir -p "$place/$1"
    rm -f "$place/$1/arguments"
    HOME=$place/$1 ./play &
    until [ -s "$place/$1/arguments" ]; do
        kill -0 $! || exit 1
        sleep 0.1
    done
}
play li
first=$!
play wang
if cmp "$place/li/arguments" "$place/wang/arguments"; then
    echo "Both users play on the same servers" >&2
    exit 1
fi
if HOME=$place/li ./play; then
    echo "A second game has opened the same world" >&2
    exit 1
fi
kill -KILL $first # the servers must not keep the world
play li
