# What play, test, bench and playthrough share: the SDK, the build and a screen. They source this file.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd -P)
screen= # process of the virtual screen, when one was needed
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_GENERATE_ASPNET_CERTIFICATE=false
export no_proxy="localhost,127.0.0.1,${no_proxy:-${NO_PROXY:-}}" # or a proxy would be asked for the relay on this machine

fail() { echo "$1" >&2; exit 1; }

# The SDK's own install script puts it into ~/.dotnet, which is on nobody's path.
PATH="$PATH:${DOTNET_ROOT:-${HOME:-}/.dotnet}"
dotnet --list-sdks 2>/dev/null | grep -qE '^[1-9][0-9]+\.' ||
    fail "Tovrin needs the .NET SDK 10 or newer: get it from https://dotnet.microsoft.com/download, then start this again."

# build PROJECT: restores it and builds it into out/.
build() {
    [ -d "$root/out/${1##*/}" ] || echo "Building Tovrin. The first time takes a minute." >&2
    publish "$1" "out/${1##*/}"
}

# publish PROJECT FOLDER OPTIONS...: silent unless it fails.
publish() {
    local log="$root/out/${2##*/}.txt" up
    up=$(sed 's:[^/][^/]*:..:g' <<<"$1") # from the project to the root: MSBuild trips over an apostrophe or a comma in an option
    mkdir -p "$root/out"
    # Into a file: the compiler stays in memory for the next build and would hold a pipe open.
    dotnet publish "$root/$1" -c Release -p:PublishDir="$up/$2/" -v quiet -clp:ErrorsOnly "${@:3}" >"$log" 2>&1 </dev/null ||
        fail "$(cat "$log")"$'\n'"Tovrin could not be built: the lines above say why."
}

# run PROGRAM OPTIONS...: hands over to a program in out/.
run() {
    local program="$root/out/$1"
    shift
    [ -n "$screen" ] || exec dotnet "$program" "$@"
    dotnet "$program" "$@"
}

# need_screen SIZE: on a Linux machine without a screen starts a virtual one, which ends with the script.
need_screen() {
    [ "$(uname)" = Linux ] && [ -z "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || return 0
    command -v Xvfb >/dev/null || install_screen

    # The server picks a free number by itself and tells it as soon as it is ready.
    local number
    exec 9< <(exec Xvfb -displayfd 1 -noreset -screen 0 "$1x24" -nolisten tcp 2>/dev/null)
    screen=$!
    trap 'kill $screen 2>/dev/null && wait $screen || true' EXIT
    read -r -t 30 number <&9 || fail "The virtual screen (Xvfb) did not start."
    export DISPLAY=":$number"
}

install_screen() {
    local apt="apt-get"
    [ "$(id -u)" = 0 ] || apt="sudo -n apt-get"
    echo "There is no screen here: installing a virtual one." >&2
    { $apt update && DEBIAN_FRONTEND=noninteractive $apt install -y --no-install-recommends \
        xvfb libgl1-mesa-dri libegl1 libx11-6 libxext6 libxcursor1 libxi6 libxrandr2 libxss1; } >/dev/null 2>&1 </dev/null ||
        fail "There is no screen, and a virtual one could not be installed: run \"apt-get install xvfb libgl1-mesa-dri\" as root."
}
