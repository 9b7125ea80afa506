#!/usr/bin/env bash
# Builds and runs every benchmark that needs no display. The machine should be doing nothing else.
set -euo pipefail
[[ ${1:-} != --help ]] || exec sed -n '2,/^[^#]/s/^# //p' "$0"
cd "$(dirname "$(readlink -f "$0")")/.."

programs=(frames_bench board_bench loop_bench figures_bench formats_bench assets_bench half_size_bench)
tools/prepare.sh release packs robot "${programs[@]}"
for program in "${programs[@]}"; do
    printf '\n== %s\n' "$program"
    "build/release/bin/$program"
done
printf '\n== robot\n'
build/release/bin/robot 1001 1015 1029 1044 1059 --games 100
printf '\n== drawing, beside its peers\n'
bench/render/run.sh "$@"
