# Sourced by ./play and ./check: installs what the machine lacks, then builds. The second time both are quick.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")"

packages=(clang-16 cmake ninja-build ccache mold pkg-config
  libsdl2-dev libgles-dev libegl-dev libgl1-mesa-dri libegl1 libsndfile1-dev libfreetype-dev libharfbuzz-dev libicu-dev libpng-dev
  nlohmann-json3-dev libgtest-dev libgmock-dev libbenchmark-dev
  fonts-sil-gentiumplus fonts-gamaliel fonts-wqy-microhei fonts-vlgothic fonts-dejavu-core)

fail() { printf '%s\n' "$@" >&2; exit 1; }

install_missing() {
  local have missing hint root=()
  have=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' "${packages[@]}" 2>/dev/null | sed -n 's/^installed //p') || true
  missing=$(printf '%s\n' "${packages[@]}" | grep -vxF "$have" | tr '\n' ' ') || return 0
  hint="As root: apt-get update && apt-get install --no-install-recommends $missing"
  [ "$(id -u)" = 0 ] || { [ -t 0 ] && root=(sudo) || root=(sudo -n); }        # no password prompt without a terminal
  "${root[@]}" true || fail "Packages are missing, and there is no right to install them. $hint"
  echo "Installing $missing"
  root+=(env DEBIAN_FRONTEND=noninteractive apt-get -y -o DPkg::Lock::Timeout=300)
  { "${root[@]}" update && "${root[@]}" install --no-install-recommends $missing; } </dev/null &>build/install.log ||
    fail "$(tail -n 3 build/install.log)" "Could not install; is this machine online? $hint"
}

build() {
  mkdir -p build
  install_missing
  # A build folder made elsewhere, or for a part of the tests, is set up anew.
  grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" build/CMakeCache.txt && grep -qxF "TESTED:STRING=" build/CMakeCache.txt && [ -f build/build.ninja ] ||
    cmake --fresh -S . -B build -G Ninja &>build/configure.log || fail "$(cat build/configure.log)"
  cmake --build build --target "$@"
}
