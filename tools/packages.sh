# Sourced by other scripts: installs the given Debian packages, or says which ones are missing. Other systems have other names for packages,
# so there it looks for the programs in them, and for no libraries.
packages() {
    local missing=() installed package program
    if ! command -v dpkg-query >/dev/null; then
        for package in "$@"; do
            case "$package" in
                lib*) continue ;;
                xvfb) program=Xvfb ;;
                imagemagick) program=import ;;
                *) program=$package ;;
            esac
            command -v "$program" >/dev/null || missing+=("$program")
        done
        [ ${#missing[@]} = 0 ] && return
        echo "Missing on this machine: ${missing[*]/#import/import (ImageMagick)}. Install them first." >&2
        exit 1
    fi
    # Asked once for all: each question reads the whole list of what is installed
    installed=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' "$@" 2>/dev/null || true)
    for package in "$@"; do
        [[ $'\n'$installed$'\n' == *$'\n'"$package installed"$'\n'* ]] || missing+=("$package")
    done
    [ ${#missing[@]} = 0 ] && return
    if [ "$(id -u)" = 0 ]; then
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
