# Installs what is missing and builds. ./run and ./test begin with it.

packages="ccache cmake g++ ninja-build pkgconf python3 qt6-base-dev libmariadb-dev libsodium-dev libcups2-dev libintelrdfpmath-dev libgtest-dev
    mariadb-server breeze-icon-theme"

installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $packages 2>/dev/null | grep -c '^installed')
if [ "$installed" != "$(echo $packages | wc -w)" ]; then
    sudo=; [ "$(id -u)" = 0 ] || sudo=sudo
    $sudo apt-get update -q && $sudo apt-get install -qy --no-install-recommends $packages || exit 1
fi

[ -f build/build.ninja ] || cmake -B build -G Ninja >/dev/null || exit 1
ninja -C build --quiet || exit 1
