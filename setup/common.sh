# What ./play, ./test, bench/run and .ci/fresh share. Sourced, never run; the caller stands in the top folder.

# Memory comes in large pages. The compiler, the software GPU and whoever decodes pictures spend less time fetching it.
export GLIBC_TUNABLES=glibc.malloc.hugetlb=1

say() { printf '\033[1m%s\033[0m\n' "$*" >&2; }

case $PWD in
*[\;\"\\:#[\]]* | *$'\n'*)
    say "Nothing can be built in $PWD, since its name holds one of ; \" \\ : # [ ]. Move the game, for example to $HOME/vermilion."
    exit 1
    ;;
esac

# ninja misreads ' and & in lists of headers, and ccache $. Names with blanks ccache hands on as they are, so another clone
# would watch the headers here in place of its own. Such a folder is built through a link.
if [ -w . ] && [[ $PWD == *[\ \'\&\$]* ]]; then
    place=${XDG_CACHE_HOME:-$HOME/.cache}/vermilion-places/$(cksum <<<"$PWD" | tr ' ' -)
    mkdir -p "${place%/*}" && ln -sfn "$PWD" "$place" && cd "$place" || exit 1
fi

# The versions of compilers that can build this tree, the favourite first. Clang takes half of g++'s time, and every
# system since Debian 12 has its version 19.
clangs=$(echo 19 {40..20} {18..16}) gccs=$(echo {14..12} {30..15})

# install_packages [LIST]: installs what is missing of a list like setup/packages; asks apt for nothing when nothing is.
install_packages() {
    local list=${1:-setup/packages} installed known= row missing=() as_root=() said tries=0
    [ -z "${CXX:-}" ] || find_compiler >/dev/null || exit 1
    if ! command -v apt-get >/dev/null; then
        for row in $(sed -n 's/^[^#].* : //p' "$list"); do has "$row" || missing+=("$row"); done
        [ ${#missing[@]} = 0 ] && return
        say "There is no apt here to install what is missing, by the names of commands and of pkg-config:" "${missing[@]}"
        exit 1
    fi

    installed=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' | sed -n 's/^.i //p')
    missing=($(lacking "$list"))
    [ ${#missing[@]} = 0 ] && return
    [ -e build/release/configured ] && has_all_but_clang "$list" && return # he has been asked once
    say "Asking apt for what is missing."
    if [ "$(id -u)" != 0 ] && ! { command -v sudo && as_root=(sudo) && sudo apt-get -v; } >/dev/null; then
        has_all_but_clang "$list" && return
        say "You may not install what is missing. As root, run: apt-get install" "${missing[@]}"
        exit 1
    fi
    # apt waits for whoever installs, but not for whoever reads the lists. A source that fails stops no other.
    until said=$("${as_root[@]}" apt-get -qq update 2>&1) || [[ $said != */lists/lock* ]] || ((++tries > 60)); do
        sleep 2
    done
    [ -z "$said" ] || echo "$said" >&2
    known= missing=($(lacking "$list"))
    say "Installing:" "${missing[@]}"
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=600 -qq install -y \
        --no-install-recommends "${missing[@]}" >/dev/null || has_all_but_clang "$list" || exit 1
}

# lacking LIST: the packages to ask apt for. "installed" and "known" hold the names of what there is, one a line.
lacking() {
    local package
    while read -r package _; do
        case $package in
        '' | '#'*) ;;
        compiler) [ -n "${CXX:-}" ] || lacking_compiler ;;
        *) among "$installed" "$package" || echo "$package" ;;
        esac
    done <"$1"
}

# Only where apt has no clang that is new enough does a g++ count.
lacking_compiler() {
    local version
    for version in $clangs; do
        among "$installed" "clang-$version" || continue
        among "$installed" "libclang-rt-$version-dev" || echo "libclang-rt-$version-dev"
        return
    done
    [ -n "$known" ] || known=$(apt-cache pkgnames)
    for version in $clangs; do
        among "$known" "clang-$version" && echo "clang-$version" "libclang-rt-$version-dev" && return
    done
    for version in $gccs; do among "$installed" "g++-$version" && return; done
    for version in $gccs; do among "$known" "g++-$version" && echo "g++-$version" && return; done
    echo clang-19 libclang-rt-19-dev
}

among() { [[ $'\n'$1$'\n' == *$'\n'"$2"$'\n'* ]]; }

# Who may install nothing plays all the same, if some compiler can build the game and the rest is there.
has_all_but_clang() {
    [ -z "$(CXX=any lacking "$1")" ] && find_compiler >/dev/null
}

# find_compiler: the path of the best compiler that can build this tree, or of the one that CXX names.
find_compiler() {
    local name names
    names=$(printf 'clang++-%s ' $clangs; echo clang++; printf 'g++-%s ' $gccs; echo g++ c++)
    for name in ${CXX:-$names}; do
        can_build "$name" && command -v "$name" && return
    done
    say "${CXX:-Every compiler here} is missing or too old: the game needs a clang from 16 on, or a g++ from 12 on."
    return 1
}

can_build() {
    local macros
    macros=$("$1" -dM -E -x c++ /dev/null 2>/dev/null) || return
    if [[ $macros =~ __clang_major__\ ([0-9]+) ]]; then
        [[ " $clangs " == *" ${BASH_REMATCH[1]} "* ]]
    else
        [[ $macros =~ __GNUC__\ ([0-9]+) && " $gccs " == *" ${BASH_REMATCH[1]} "* ]]
    fi
}

# has NAME: a command, a library that pkg-config or its own folder of headers knows, or a typeface.
has() {
    command -v "$1" || pkg-config --exists "$1" || [ -d "/usr/include/$1" ] || [ -n "$(fc-list "$1")" ]
} &>/dev/null

# build PRESET [TARGET...]: configures once, builds, and says how long a build took that was worth waiting for.
# On a terminal one line counts the steps. No step is added while the machine is busy, so builds can run side by side.
build() {
    local preset=$1 begin=$SECONDS busy
    shift
    busy=$(($(nproc --all) * 2)) # the load is that of the whole machine, also in a container with few of its cores
    mkdir -p "build/$preset"
    [ -w "build/$preset" ] || { # as "sudo ./play" leaves it
        say "Nothing is built, since you may not write into $PWD/build. To change that, run:" \
            "sudo chown -R $(id -un) $(printf %q "$PWD/build")"
        return 1 # and does not exit: ./play goes on with what there is
    }
    { # ./play and ./test may have been started together; only 1 says so, since some network folders know no locks
        flock -n 9 || [ $? != 1 ] || { say "Waiting for another build of this folder."; flock 9; }
        configure "$preset" || exit 1
        NINJA_STATUS='[%f/%t, %p] ' ninja -C "build/$preset" -j "$(nproc)" -l "$busy" "$@" >&2 || exit 1
    } 9>"build/$preset/lock"
    ((SECONDS - begin < 2)) || say "Built '$preset' in $((SECONDS - begin)) s."
}

# configure PRESET: does it anew where something has changed that the build stands on: the folder, the compiler, whether
# warnings are errors, or the system's headers and libraries.
configure() {
    local mark=build/$1/configured compiler= state said
    [ ! -f "$mark" ] || { read -r _ && read -r compiler; } <"$mark"
    [ -x "$compiler" ] && [ -z "${CXX:-}" ] || compiler=$(find_compiler) || return
    state=$(printf '%s\n' "$PWD" "$compiler" "${CI:-}")
    [ ! -f "$mark" ] || [ "$(<"$mark")" != "$state" ] || has_aged "$1" || return 0

    rm -f "$mark" # whoever interrupts this begins anew
    find "build/$1/" -name 'cmake_pch.hxx.?ch' -delete
    # The tools of conda and Homebrew know only their own libraries, so the system's come first.
    said=$(PATH=/usr/bin:/bin:$PATH CXX=$compiler cmake --fresh --preset "$1" 2>&1) || {
        printf '%s\n' "$said" >&2
        return 1
    }
    printf '%s\n' "$state" >"$mark"
}

# has_aged PRESET: whether apt has replaced a header since it was precompiled, or a library by one of another name. It
# gives them old dates, so ninja would not see it. The loader is asked only when the system's libraries are others.
has_aged() {
    local made known=build/$1/system-libraries
    ! cmp -s /etc/ld.so.cache "$known" && cp /etc/ld.so.cache "$known" 2>/dev/null &&
        [[ $(ldd "build/$1/"{vermilion,localserver,content} 2>/dev/null) == *'=> not found'* ]] && return
    made=$(sed -n 's/^build \(\S*cmake_pch\.hxx\..ch\):.*/\1/p' "build/$1/build.ninja")
    [ -n "$(ninja -C "build/$1" -t deps $made | grep -o '/usr/.*' | sort -u |
        xargs -r sh -c 'find "$@" -cnewer "$0" ! -newerct now -print -quit 2>/dev/null' "build/$1/configured")" ]
}
