# Sourced by other scripts.

# Ends the script if there is no .NET SDK that can build the game. Without any SDK "dotnet --version" fails, even if programs can run
require_dotnet() {
    local version
    version=$(dotnet --version 2>/dev/null) && [ "${version%%.*}" -ge 10 ] && return
    echo "Missing on this machine: the .NET 10 SDK. Install it first: https://dotnet.microsoft.com/download/dotnet/10.0" >&2
    exit 1
}

# Builds a project or everything, and prints something only if it fails
build() {
    local output
    output=$(dotnet build "$1" -c Release -v q --nologo 2>&1) || { echo "$output" >&2; exit 1; }
}
