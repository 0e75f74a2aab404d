# What ./play, ./test and the scripts in setup/ and .ci/ share. Sourced, never run; the caller stands in the top folder.

# Memory comes in large pages. The compiler, the software GPU and whoever decodes pictures spend less time fetching it.
export GLIBC_TUNABLES=glibc.malloc.hugetlb=1

say() { printf '\033[1m%s\033[0m\n' "$*" >&2; }

# install_packages [LIST]: installs the listed packages that are missing; asks apt for nothing when none is.
install_packages() {
    local wanted missing as_root=()
    wanted=$(grep -v '^#' "${1:-setup/packages}")
    missing=$(comm -23 <(sort <<<"$wanted") \
        <(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' $wanted 2>/dev/null | sed -n 's/^ii //p' | sort -u))
    [ -z "$missing" ] && return
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || { say "These packages are missing, and there is no sudo to install them:" $missing; exit 1; }
        as_root=(sudo)
    fi
    say "Installing with apt:" $missing
    "${as_root[@]}" apt-get -o DPkg::Lock::Timeout=600 -qq update
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
        apt-get -o DPkg::Lock::Timeout=600 -qq install -y --no-install-recommends $missing >/dev/null
}

# build PRESET [TARGET...]: configures once, builds, and says how long a build took that was worth waiting for.
# On a terminal one line counts the steps. No step is added while the machine is busy, so builds can run side by side.
build() {
    local preset=$1 begin=$SECONDS cores
    shift
    cores=$(nproc)
    [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" --log-level=WARNING >&2
    NINJA_STATUS='[%f/%t, %p] ' ninja -C "build/$preset" -j "$cores" -l "$((cores * 2))" "$@" >&2 || exit 1
    ((SECONDS - begin < 2)) || say "Built '$preset' in $((SECONDS - begin)) s."
}
