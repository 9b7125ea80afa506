#!/usr/bin/env bash
# Makes a Debian 12 or 13 machine ready and builds: tools/prepare.sh [preset [target...]]
# Without a preset it only installs those of tools/packages.txt that are missing. Without targets it builds all.
set -euo pipefail
[[ ${1:-} != --help ]] || exec sed -n '2,/^[^#]/s/^# //p' "$0"
cd "$(dirname "$(readlink -f "$0")")/.."

say() { printf '== %s\n' "$*" >&2; }
fail() {
    printf '!! %s\n' "$*" >&2
    exit 1
}
trap 'exit 1' INT
((!$#)) || trap 'fail "Interrupted; run it again to go on"' INT

# Leaves only one at a time in the build folder, and packages to one at a time.
enter_folder() {
    local locked
    [[ $PWD != *[][*?\#\;\$\"\'\\]* ]] ||
        fail "This cannot be built in a folder with one of [ ] * ? # ; \$ \" ' \\ in its path: $PWD"
    locked=$({ mkdir -p build && find "$PWD/build" ! -writable -print -quit; } 2>/dev/null) || locked=$PWD
    [[ -z $locked ]] || fail "$(id -un) may not write to $locked; sudo chown -R $(id -un) '$PWD' changes that"
    exec {lock}>build/.lock
    flock --nonblock "$lock" || { say "Waiting for another build in this folder" && flock "$lock"; }
}

# A package may have alternatives: one|other.
missing_packages() {
    local installed wanted
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
    for wanted in $(sed 's/#.*//' tools/packages.txt); do
        grep -qxE "$wanted" <<<"$installed" || echo "${wanted%%|*}"
    done
}

install_packages() {
    if ! command -v dpkg-query >/dev/null; then
        say "This is not Debian: going on as if the like of tools/packages.txt were installed"
        return
    fi
    local missing in_the_way apt=(apt-get -o DPkg::Lock::Timeout=300)
    mapfile -t missing < <(missing_packages)
    ((${#missing[@]})) || return 0
    if ((EUID != 0)); then
        command -v sudo >/dev/null || fail "Packages are missing, and there is no sudo. As root, run: tools/prepare.sh"
        sudo tools/prepare.sh || exit 1
        return
    fi

    say "Installing ${missing[*]}, and what they need: up to 400 packages (1 GB)"
    export DEBIAN_FRONTEND=noninteractive
    # What an interrupted installation has left half done, and an unreachable source, need not matter: the installation
    # itself tells.
    dpkg --configure -a >/dev/null || true
    "${apt[@]}" -qq update || true
    apt+=(install -y --no-install-recommends "${missing[@]}")
    in_the_way=$("${apt[@]}" --simulate 2>/dev/null | sed -n 's/^Remv \([^ ]*\).*/\1/p' | xargs) || true
    [[ -z $in_the_way ]] || fail "They do not go with $in_the_way, which you would have to remove"
    "${apt[@]}" --no-remove >&2 ||
        fail "The packages could not be installed. Is there a network, and is this Debian 12 or 13?"
}

# Not when it was copied or moved: it would go on building the old place.
is_set_up() {
    local cache=build/$1/CMakeCache.txt
    [[ -f build/$1/build.ninja && $cache -nt CMakePresets.json ]] &&
        grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$cache"
}

build() {
    local preset=$1 report
    shift
    [[ -d build/$preset ]] || say "The first build takes some minutes"
    if ! is_set_up "$preset"; then
        report=$(cmake --fresh --preset "$preset" 2>&1) || fail "CMake could not set up the build:"$'\n'"$report"
    fi
    say "Building ${*:-everything} ($preset)"
    ninja -C "build/$preset" -j "${JOBS:-$(nproc)}" "$@" >&2 || fail "The build failed; the first error above tells why."
}

((!$#)) || enter_folder
install_packages
((!$#)) || build "$@"
