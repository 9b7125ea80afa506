#!/bin/bash
# tools/fuzz.sh [seconds = 600] [format...]: lets libFuzzer attack the readers of all formats, side by side.
#
# What it learns and finds stays in build/fuzz/runs/<format>. An input that shows a fault belongs, once that is mended,
# into tests/engine/fuzz/corpus/<format> as fault-<what>.
set -euo pipefail
[[ ${1:-} != --help ]] || exec sed -n '2,/^[^#]/s/^# \{0,1\}//p' "$0"
cd "$(dirname "$0")/.."

corpus=tests/engine/fuzz/corpus
seconds=${1:-600}
formats=("${@:2}")
[ ${#formats[@]} -gt 0 ] || mapfile -t formats < <(ls $corpus)

cmake --preset fuzz >/dev/null
cmake --build build/fuzz --target fuzzer

declare -A attackers
for format in "${formats[@]}"; do
    work=build/fuzz/runs/$format
    mkdir -p "$work/learnt"
    build/fuzz/bin/fuzzer --format="$format" -max_total_time="$seconds" -max_len=65536 -timeout=20 \
        -rss_limit_mb=2048 -malloc_limit_mb=300 -print_final_stats=1 -artifact_prefix="$work/" \
        "$work/learnt" "$corpus/$format" >"$work/log" 2>&1 &
    attackers[$format]=$!
done

status=0
for format in "${formats[@]}"; do
    log=build/fuzz/runs/$format/log
    verdict="no fault"
    wait "${attackers[$format]}" || { verdict="FAULT, see $log"; status=1; }
    printf '%-12s %9s inputs  %s\n' "$format" "$(sed -n 's/^stat::number_of_executed_units: *//p' "$log")" "$verdict"
done
exit $status
