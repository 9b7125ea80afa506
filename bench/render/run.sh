#!/bin/bash
# Builds the renderers, measures them side by side and prints one table.
# usage: run.sh [runs, 5 by default]
# For the peers: apt-get install libsdl2-ttf-dev libsfml-dev libgl-dev xvfb xauth
set -euo pipefail
[[ ${1:-} != --help ]] || exec sed -n '2,/^[^#]/s/^# //p' "$0"
cd "$(dirname "$0")/../.."
cmake --preset release >/dev/null
ninja -C build/release render_bench >&2
cd build/release/bin

export BENCH_FONT=${BENCH_FONT:-$(fc-match -f '%{file}' 'DejaVu Sans:bold')}
export SDL_VIDEODRIVER=offscreen
renderers="sfml-sprites sfml-array sdl-copy sdl-geometry limit limit-rects ours"

measure() { # one after the other in every run, so that a drift of the machine meets them all
    for ((run = 0; run < $1; ++run)); do
        for workload in 1 2 3; do
            for renderer in $2; do
                program=./render_${renderer%%-*}
                [[ -x $program ]] || continue
                [[ $renderer == limit-rects && $workload != 2 ]] && continue # the others turn their sprites
                $program $renderer $workload | sed 's/^/llvmpipe /'
                GALLIUM_NOOP=1 GALLIUM_THREAD=0 $program $renderer $workload | sed 's/^/none /'
            done
        done
    done
}

display=()
[[ -x render_sfml ]] && display=(xvfb-run -a -s "-screen 0 1080x1920x24") # SFML needs one

"${display[@]}" bash -euo pipefail -c "$(declare -f measure); measure ${1:-5} '$renderers'" | awk -v renderers="$renderers" '
function keep(key, value) { list[key] = list[key] " " value }
function median(key,    n, v, i, j, t) {
    n = split(list[key], v, " ")
    for (i = 2; i <= n; ++i) for (j = i; j > 1 && v[j - 1] + 0 > v[j] + 0; --j) { t = v[j]; v[j] = v[j - 1]; v[j - 1] = t }
    return v[int((n + 1) / 2)]
}
$1 == "none" { keep($3 $2 "own", $4) }
$1 == "llvmpipe" { keep($3 $2 "submit", $4); keep($3 $2 "frame", $5); keep($3 $2 "cpu", $6); keep($3 $2 "draws", $7); keep($3 $2 "peak", $8) }
END {
    split("W1 sprites,W2 level,W3 tree", title, ",")
    n = split(renderers, renderer, " ")
    row = "| %-10s | %-12s | %6s | %7s | %9s | %8s | %12s | %5s | %7s |\n"
    printf row, "workload", "renderer", "own us", "x limit", "submit us", "frame ms", "frame CPU ms", "draws", "peak MB"
    printf row, "---", "---", "--:", "--:", "--:", "--:", "--:", "--:", "--:"
    for (w = 1; w <= 3; ++w) for (i = 1; i <= n; ++i) {
        k = w renderer[i]
        if (!(k "own" in list)) continue
        own = median(k "own")
        printf row, title[w], renderer[i], sprintf("%.0f", own), sprintf("%.1f", own / median(w "limitown")),
            sprintf("%.0f", median(k "submit")), sprintf("%.1f", median(k "frame") / 1000),
            sprintf("%.1f", median(k "cpu") / 1000), median(k "draws"), sprintf("%.0f", median(k "peak"))
    }
}'
