#!/usr/bin/env bash
# Takes docs/game.jpg anew, from a robot's first ten levels: the last map, level's start, level and win that it saw.
# Needs the package imagemagick.
set -euo pipefail
[[ ${1:-} != --help ]] || exec sed -n '2,/^[^#]/s/^# //p' "$0"
cd "$(dirname "$(readlink -f "$0")")/.."
tools/prepare.sh release robot packs

scenes=$(mktemp -d)
trap 'rm -r "$scenes"' EXIT
build/release/bin/robot journey --to 1010 --pictures "$scenes"
for scene in map PopupLevelStart level PopupLevelWin; do
    found=("$scenes"/*-"$scene".png)
    chosen+=("${found[-1]}")
done
montage "${chosen[@]}" -tile x1 -geometry 405x720+6+6 -background '#22154A' -quality 88 docs/game.jpg
