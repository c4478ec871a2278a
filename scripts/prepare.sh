# Read by ./run, ./test, ./bench and .ci/run: what they need on a Debian machine, and how they build.
set -euo pipefail

to_build="g++ cmake ninja-build pkg-config ccache qt6-base-dev libzip-dev fonts-liberation
    breeze-icon-theme librsvg2-bin libqpdf-dev libcurl4-openssl-dev libsodium-dev
    libxcb1-dev"
to_test="clang-16 lld-16 libclang-rt-16-dev libgtest-dev libgmock-dev libdbd-xbase-perl python3-dbfread python3-aiosmtpd
    python3-pyftpdlib python3-openssl openssl poppler-utils python3-xlrd python3-xlwt qpdf hledger zip unzip"
to_check="clang-format g++-mingw-w64-x86-64-posix xvfb openbox xdotool dbus-daemon at-spi2-core gir1.2-atspi-2.0
    python3-gi"
to_compare="libbenchmark-dev libsqlite3-dev libreoffice-calc zip unzip poppler-utils ledger curl
    python3-pyftpdlib"

say() { echo "$@" >&2; }

# Runs a command silently; when it fails, shows what it said.
quietly() {
    local said
    said=$("$@" 2>&1 </dev/null) || {
        kill $(jobs -p) 2>/dev/null || true
        say "$said"
        say "Failed: $*"
        exit 1
    }
}

# install PACKAGE...: those that are missing
install() {
    local missing as_root=""
    missing=$(comm -23 <(printf '%s\n' "$@" | sort) <(
        dpkg-query -W -f '${db:Status-Status} ${Package}\n' "$@" 2>/dev/null |
            sed -n 's/^installed //p' | sort))
    [ -n "$missing" ] || return 0
    if [ "$(id -u)" != 0 ]; then as_root=sudo; fi
    say "Installing" $missing "..."
    quietly $as_root apt-get update
    quietly $as_root env DEBIAN_FRONTEND=noninteractive \
        apt-get install --yes --no-install-recommends $missing
}

# configure PRESET: anew when the presets have changed, since they may name another compiler.
configure() {
    local folder=build/$1
    if [ ! -f "$folder/build.ninja" ] || [ CMakePresets.json -nt "$folder/CMakeCache.txt" ]; then
        quietly cmake --fresh --preset "$1"
    fi
}

# build PRESET TARGET...: a terminal shows one line that moves, a log only what has failed.
build() {
    local preset=$1
    shift
    configure "$preset"
    if [ -t 2 ]; then
        (cd "build/$preset" && NINJA_STATUS="Building Zorvane: %p  " ninja "$@" >&2)
    else
        say "Building Zorvane ..."
        quietly ninja -C "build/$preset" "$@"
    fi
}
