#!/usr/bin/env bash
# Makes a Debian 12 machine ready and builds: tools/prepare.sh [preset [target...]]
# Without a preset it only installs those of tools/packages.txt that are missing. Without targets it builds all.
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/.."

say() { printf '== %s\n' "$*" >&2; }
fail() {
    printf '!! %s\n' "$*" >&2
    exit 1
}
trap 'exit 1' INT
((!$#)) || trap 'fail "Interrupted; run it again to go on"' INT

# check_folder PRESET
check_folder() {
    local locked
    locked=$({ mkdir -p build && find "$PWD/build" ! -writable -print -quit; } 2>/dev/null) || locked=$PWD
    [[ -z $locked ]] || fail "$(id -un) may not write to $locked; sudo chown -R $(id -un) '$PWD' changes that"
    is_set_up "$1" || say "The first run brings up to 330 packages (1 GB), and builds for 15 to 20 minutes"
}

# Not when it was copied or moved: it would go on building the old place.
is_set_up() {
    [[ -f build/$1/build.ninja ]] && grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$1/CMakeCache.txt"
}

missing_packages() {
    local wanted installed
    wanted=$(sed 's/#.*//' tools/packages.txt | grep -oE '[^[:space:]]+' | sort -u)
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u)
    comm -23 <(echo "$wanted") <(echo "$installed")
}

install_packages() {
    if ! command -v dpkg-query >/dev/null; then
        say "This is not Debian: going on as if the like of tools/packages.txt were installed"
        return
    fi
    local missing apt=(apt-get -qq -o DPkg::Lock::Timeout=300)
    mapfile -t missing < <(missing_packages)
    ((${#missing[@]})) || return 0
    if ((EUID != 0)); then
        command -v sudo >/dev/null || fail "Packages are missing, and there is no sudo. As root, run: tools/prepare.sh"
        sudo tools/prepare.sh || exit 1
        return
    fi

    say "Installing ${missing[*]}"
    export DEBIAN_FRONTEND=noninteractive
    # What an interrupted installation has left half done, and an unreachable source, need not matter: the installation
    # itself tells.
    dpkg --configure -a >/dev/null || true
    "${apt[@]}" update || true
    "${apt[@]}" install -y --no-install-recommends "${missing[@]}" >/dev/null ||
        fail "The packages could not be installed. Is there a network, and is this Debian 12?"
}

build() {
    local preset=$1 report
    shift
    if ! is_set_up "$preset"; then
        rm -rf "build/$preset"
        report=$(cmake --preset "$preset" 2>&1) || fail "CMake could not set up the build:"$'\n'"$report"
    fi
    say "Building ${*:-everything} ($preset)"
    ninja -C "build/$preset" -j "${JOBS:-$(nproc)}" "$@" >&2 || fail "The build failed; the first error above tells why."
}

((!$#)) || check_folder "$1"
install_packages
((!$#)) || build "$@"
