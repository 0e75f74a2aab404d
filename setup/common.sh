# What ./play, ./test and the scripts in setup/ and .ci/ share. Sourced, never run; the caller stands in the top folder.

# Memory comes in large pages. The compiler, the software GPU and whoever decodes pictures spend less time fetching it.
export GLIBC_TUNABLES=glibc.malloc.hugetlb=1

say() { printf '\033[1m%s\033[0m\n' "$*" >&2; }

# install_packages [LIST]: installs what is missing of a list like setup/packages; asks apt for nothing when nothing is.
install_packages() {
    local list=${1:-setup/packages} rows row installed known wanted missing=() as_root=()
    if ! command -v apt-get >/dev/null; then
        for row in $(sed -n 's/^[^#].* : //p' "$list"); do has "$row" || missing+=("$row"); done
        [ ${#missing[@]} = 0 ] && return
        say "There is no apt here to install what is missing, by the names of commands and of pkg-config:" "${missing[@]}"
        exit 1
    fi

    rows=$(sed '/^#/d; s/ : .*//' "$list")
    installed=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' ${rows//|/} 2>/dev/null | sed -n 's/^ii //p') || true
    while read -r row; do
        first_whole "$row" "$installed" >/dev/null || missing+=("$row")
    done <<<"$rows"
    [ ${#missing[@]} = 0 ] && return
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || { say "These packages are missing, and there is no sudo to install them:" "${missing[@]}"; exit 1; }
        as_root=(sudo)
    fi
    say "Asking apt for what is missing."
    "${as_root[@]}" apt-get -o DPkg::Lock::Timeout=600 -qq update
    known=$(apt-cache pkgnames)
    wanted=$(for row in "${missing[@]}"; do first_whole "$row" "$known" || echo "${row%%|*}"; done)
    say "Installing:" $wanted
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
        apt-get -o DPkg::Lock::Timeout=600 -qq install -y --no-install-recommends $wanted >/dev/null
}

# first_whole ROW NAMES: the first of a row's alternatives whose packages are all among the names, one a line.
first_whole() {
    local choices choice package
    IFS='|' read -ra choices <<<"$1"
    for choice in "${choices[@]}"; do
        for package in $choice; do [[ $'\n'$2$'\n' == *$'\n'"$package"$'\n'* ]] || continue 2; done
        echo "$choice"
        return
    done
    return 1
}

# has NAME: a command, a library that pkg-config or its own folder of headers knows, or a typeface.
has() {
    command -v "$1" || pkg-config --exists "$1" || [ -d "/usr/include/$1" ] || [ -n "$(fc-list "$1")" ]
} &>/dev/null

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
