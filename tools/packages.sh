# Sourced by other scripts: installs the given Debian packages, or says which ones are missing.
packages() {
    local missing=() installed
    # Asked once for all: each question reads the whole list of what is installed
    installed=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' "$@" 2>/dev/null || true)
    for package in "$@"; do
        [[ $'\n'$installed$'\n' == *$'\n'"$package installed"$'\n'* ]] || missing+=("$package")
    done
    [ ${#missing[@]} = 0 ] && return
    if command -v dpkg-query >/dev/null && [ "$(id -u)" = 0 ]; then
        echo "Installing ${missing[*]}"
        {
            apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"
        } >/dev/null 2>&1 && return
    fi
    echo "Missing on this machine: ${missing[*]}. Install them first, for example with: sudo apt-get install ${missing[*]}" >&2
    exit 1
}

# The Debian packages that the game's window needs
WINDOW="libgl1 libgl1-mesa-dri libglx-mesa0 libx11-6 libxrandr2 libxinerama1 libxcursor1 libxi6"
