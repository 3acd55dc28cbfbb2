# Sourced by ./play and ./test: installs what is missing, then builds. Says what it does, and does nothing twice.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

packages=(clang-19 clang-format-19 clang-tidy-19 libclang-rt-19-dev mold ninja-build cmake pkg-config
    flatbuffers-compiler libflatbuffers-dev libsdl2-dev libsdl2-ttf-dev libsdl2-image-dev fonts-dejavu-core
    libgtest-dev libbenchmark-dev xvfb xdotool nlohmann-json3-dev libopusfile-dev opus-tools fonts-droid-fallback
    libboost-dev libssl-dev redis-server)

install_missing() {
    local missing=() package
    for package in "${packages[@]}"; do
        dpkg-query --show --showformat='${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed ||
            missing+=("$package")
    done
    if [ ${#missing[@]} -eq 0 ]; then
        return
    fi
    echo "Installing ${missing[*]}"
    local as_root=()
    if [ "$(id -u)" -ne 0 ]; then
        echo "This needs administrator rights."
        as_root=(sudo)
    fi
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends "${missing[@]}" >/dev/null
}

# build PRESET [TARGET…]
build() {
    local preset=$1
    shift
    if [ ! -f "build/$preset/build.ninja" ]; then
        cmake --preset "$preset" >/dev/null
    fi
    echo "Building into build/$preset"
    cmake --build "build/$preset" ${*:+--target "$@"}
}
