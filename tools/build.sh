# Sourced by other scripts: builds a project or everything, and prints something only if it fails.
build() {
    local output
    output=$(dotnet build "$1" -c Release -v q --nologo 2>&1) || { echo "$output" >&2; exit 1; }
}
