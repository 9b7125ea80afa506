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
    local missing apt=(env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=300)
    mapfile -t missing < <(missing_packages)
    ((${#missing[@]})) || return 0

    say "Installing ${missing[*]}"
    if ((EUID != 0)); then
        command -v sudo >/dev/null || fail "That needs root or sudo. As root, run: tools/prepare.sh"
        sudo true || fail "sudo refused. As root, run: tools/prepare.sh"
        apt=(sudo "${apt[@]}")
    fi
    # One unreachable source need not matter; the installation itself tells.
    "${apt[@]}" update || true
    "${apt[@]}" install -y --no-install-recommends "${missing[@]}" >/dev/null ||
        fail "The packages could not be installed. Is there a network, and is this Debian 12?"
}

build() {
    local preset=$1 report
    shift
    if [[ ! -f build/$preset/build.ninja ]]; then
        say "Setting up build/$preset; the first build takes some minutes"
        report=$(cmake --preset "$preset" 2>&1) || fail "CMake could not set up the build:"$'\n'"$report"
    fi
    say "Building ${*:-everything} ($preset)"
    ninja -C "build/$preset" -j "${JOBS:-$(nproc)}" "$@" >&2 || fail "The build failed; the first error above tells why."
}

install_packages
if (($#)); then
    build "$@"
fi
