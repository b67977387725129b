# shellcheck shell=bash
# Installs what the build needs. Sourced by run, install, check and bench, from the root of the project.
paketler="clang-19 libclang-rt-19-dev cmake ninja-build ccache mold pkgconf qt6-base-dev qt6-svg-dev qt6-pdf-dev
    qt6-image-formats-plugins qt6-translations-l10n libsqlite3-dev libboost-dev libzip-dev libzint-dev
    qtkeychain-qt6-dev libgtest-dev zbar-tools ca-certificates locales"

yonetici() { if [ "$(id -u)" = 0 ]; then "$@"; else sudo "$@"; fi; }
eksik() { printf 'Missing packages. Install them with:\n  %s\n' "$*" && exit 1; }

if [ "$(uname)" = Darwin ]; then
    formuller="cmake ninja qt sqlite boost libzip zint qtkeychain googletest"
    # shellcheck disable=SC2086
    brew list $formuller >/dev/null 2>&1 || eksik brew install $formuller
else
    # shellcheck disable=SC2086
    if ! dpkg -s $paketler >/dev/null 2>&1; then
        echo "Installing packages (once)…"
        # shellcheck disable=SC2046,SC2086,SC2116
        yonetici apt-get update -qq || eksik "su - -c 'apt-get install --no-install-recommends $(echo $paketler)'"
        # shellcheck disable=SC2086
        yonetici env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $paketler >/dev/null
    fi
fi

if [ -z "${XDG_RUNTIME_DIR-}" ] && [ "$(uname)" != Darwin ]; then # Qt complains where no session has set it
    export XDG_RUNTIME_DIR="${TMPDIR:-/tmp}/zelmora-$(id -u)"
    mkdir -p -m 700 "$XDG_RUNTIME_DIR"
fi

# kur PRESET [TARGET…]: configures and builds; what the compiler says is shown only when it fails.
kur() {
    preset=$1
    shift
    mkdir -p build
    if ! { cmake --preset "$preset" && cmake --build "build/$preset" ${1:+--target "$@"}; } >"build/$preset.log" 2>&1; then
        grep -E 'error:|warning:|undefined|Error|missing' -A4 "build/$preset.log" | head -n 80
        echo "The build failed; build/$preset.log has it all."
        exit 1
    fi
}
