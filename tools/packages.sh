# Sourced by the scripts: puts the Debian packages in place that they are told of, or names what is missing.
packages() {
    local missing=()
    for package in "$@"; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done
    [ ${#missing[@]} = 0 ] && return
    if command -v dpkg-query >/dev/null && [ "$(id -u)" = 0 ]; then
        echo "Installing ${missing[*]}"
        { apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"; } >/dev/null 2>&1 && return
    fi
    echo "Missing on this machine: ${missing[*]}. Install them first, for example with: sudo apt-get install ${missing[*]}" >&2
    exit 1
}

# Debian's names of what the window needs
WINDOW="libgl1 libgl1-mesa-dri libglx-mesa0 libx11-6 libxrandr2 libxinerama1 libxcursor1 libxi6"
