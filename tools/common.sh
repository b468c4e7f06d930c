# Functions of the three commands: install missing packages, and build a tree.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
cd "$root"

# install_missing [test|bench]: installs the packages for all commands, and those for this one.
install_missing() {
    local missing=()
    local package
    for package in $(awk -v command="${1:-}" 'NF == 1 || $2 == command { print $1 }' tools/packages.txt); do
        [ "$(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null)" = installed ] ||
            missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    echo "Installing: ${missing[*]}"
    local sudo=""
    [ "$(id -u)" -eq 0 ] || sudo=sudo
    $sudo apt-get -qq update
    $sudo env DEBIAN_FRONTEND=noninteractive RUNLEVEL=1 \
        apt-get -qq install -y --no-install-recommends -o DPkg::Lock::Timeout=600 \
        "${missing[@]}" >/dev/null
    # Tests start their own servers on the loopback address. The packages also enable the system's
    # services: these are switched off, unless the user had installed them before.
    for package in "${missing[@]}"; do
        case $package in nginx | vsftpd)
            $sudo service "$package" stop >/dev/null 2>&1 || true
            $sudo update-rc.d "$package" disable ;;
        esac
    done
}

# build TREE [cmake arguments ...]: configures build/TREE once and builds it.
build() {
    local tree=build/$1
    shift
    # Paths below the base folder are hashed relative to it, so another clone finds the same objects.
    export CCACHE_BASEDIR=$root CCACHE_NOHASHDIR=1 CCACHE_MAXSIZE=${CCACHE_MAXSIZE:-10G}
    export CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_PCH_EXTSUM=1 # see tools/compile
    export CCACHE_DEPEND=1 # otherwise it would preprocess each new source before compiling it
    mkdir -p "$tree"
    # An interrupted build may go on for a while. Its processes hold the lock until the last one ends.
    (
        flock -n 9 || { echo "Waiting for another build in $tree"; flock 9; }
        # A configured tree runs CMake again by itself when necessary, except after the project's folder
        # has moved.
        configured=$(sed -n 's/^CMAKE_HOME_DIRECTORY:.*=//p' "$tree/CMakeCache.txt" 2>/dev/null || true)
        [ "$configured" -ef . ] || rm -f "$tree/build.ninja"
        if [ ! -f "$tree/build.ninja" ]; then
            echo "The first build may take $((20 / ${JOBS:-$(nproc)} + 1)) minutes or more."
            cmake --fresh -S . -B "$tree" -G Ninja -Wno-dev --log-level=WARNING \
                -DCMAKE_CXX_COMPILER=clang++ "$@"
        fi
        cmake --build "$tree" ${JOBS:+-j "$JOBS"}
    ) 9<"$tree"
}
