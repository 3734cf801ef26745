# What ./play, ./test and bench/run share: packages, configuring, building. Sourced from the project's root.

say() { printf '%s\n' "$*" >&2; }
fail() { say "$(basename "$0"): $*"; exit 1; }

# Installs what tools/packages names and this machine lacks; asks for rights only then.
install_packages() {
    command -v dpkg-query >/dev/null || { say "Not Debian or Ubuntu: install what tools/packages names yourself."; return 0; }
    local have missing
    have=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p')
    missing=$(grep -vxF -f <(printf '%s\n' "$have") tools/packages || true)
    [ -n "$missing" ] || return 0

    local admin=()
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "these packages are missing, and there is no sudo to install them:" $missing
        admin=(sudo)
    fi
    say "Installing" $missing
    # shellcheck disable=SC2086  # a list of names
    "${admin[@]}" env DEBIAN_FRONTEND=noninteractive sh -c \
        'apt-get -qq update && apt-get -qq install -y --no-install-recommends "$@" >/dev/null' sh $missing \
        || fail "the packages could not be installed"
}

# build FOLDER "CMAKE OPTIONS" TARGET...: two callers at once wait for one another.
build() {
    local folder=build/$1 options=$2
    shift 2
    mkdir -p "$folder"
    exec 9>"$folder/.lock"
    flock 9
    # shellcheck disable=SC2086
    if [ ! -f "$folder/build.ninja" ]; then
        cmake -S . -B "$folder" -G Ninja $options >"$folder/configure.log" 2>&1 \
            || { tail -n 20 "$folder/configure.log" >&2; fail "configuring failed, see $folder/configure.log"; }
    fi
    cmake --build "$folder" --target "$@" >&2 || fail "building failed: the first error stands above"
    exec 9>&-
}

build_release() { build release "-DCMAKE_BUILD_TYPE=Release -DWHOLE_FOLDERS=ON" "$@"; }
build_game() { build_release assets mossbud; }
