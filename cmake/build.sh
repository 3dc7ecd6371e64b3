# Installs what is missing and prepares the build. ./run, ./test and bench/run begin with it, in the project's folder.

fail() { echo "$1" >&2; exit 1; }

[ -w . ] && { [ ! -e build ] || [ -w build ]; } || fail "$PWD belongs to somebody else: clone the project into a folder of your own"

packages=(ccache cmake g++ ninja-build pkgconf python3 qt6-base-dev qt6-webengine-dev libqt6svg6 qt6-translations-l10n libmariadb-dev
    libsodium-dev libcups2-dev libintelrdfpmath-dev zlib1g-dev libgtest-dev mariadb-server-core mariadb-client breeze-icon-theme
    fonts-liberation poppler-utils zbar-tools)

if [ "$(dpkg-query -W -f '${db:Status-Status}\n' "${packages[@]}" 2>/dev/null | grep -c '^installed')" != ${#packages[@]} ]; then
    echo "Installing what is missing"
    install="apt-get install --no-install-recommends ${packages[*]}"
    sudo=
    [ "$(id -u)" = 0 ] || sudo=$(command -v sudo) || fail "An administrator has to install what is missing: $install"
    $sudo apt-get update
    $sudo env DEBIAN_FRONTEND=noninteractive $install --yes || fail "What is missing could not be installed: the lines above say why"
fi

# One line that counts up, and whatever the compiler has to say.
build() {
    NINJA_STATUS='%p ' ninja -C build "$@" 2>&1 | while IFS= read -r line; do
        case $line in
            *[0-9]%\ *) [ -t 1 ] && printf '\rBuilding:%s' "${line%%\%*}%" ;;
            "ninja: Ent"* | "ninja: no"* | "-- "*) ;;
            *) printf '%s\n' "$line" ;;
        esac
    done
    local code=${PIPESTATUS[0]}
    [ -t 1 ] && printf '\r\e[K'
    [ "$code" = 0 ] || fail "The program could not be built: the lines above say why"
}

if [ ! -f build/build.ninja ]; then
    log=$(cmake -B build -G Ninja 2>&1) || fail "$log"
fi
