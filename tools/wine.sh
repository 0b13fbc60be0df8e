# Sourced by ./test windows: Wine with a folder of its own, which is deleted at the end.
command -v wine >/dev/null || { echo "./test windows needs Wine: install the packages wine and wine64 first" >&2; exit 1; }

export WINEPREFIX WINEDEBUG=-all DOTNET_EnableWriteXorExecute=0 DOTNET_gcConcurrent=0
WINEPREFIX=$(mktemp -d)
trap 'wineserver -k; rm -rf "$WINEPREFIX"' EXIT
# Without mscoree Wine doesn't offer to download its own .NET when it creates its folder. The programs themselves need mscoree to start
WINEDLLOVERRIDES="mscoree=;mshtml=" wine wineboot --init >/dev/null 2>&1
# By default Wine behaves like Windows 7, which .NET no longer supports
wine winecfg -v win10 >/dev/null 2>&1
# While the folder is new no further service can be started
wineserver -w

under_wine() {
    local output code try
    for try in 1 2; do
        # Tests with a server of their own need this service, which takes a moment to start
        wine net start http >/dev/null 2>&1
        output=$(timeout 1800 wine "$@" 2>&1)
        code=$?
        # Errors of .NET itself: in Wine 8 FlushProcessWriteBuffers does nothing, but garbage collection needs it
        grep -qE 'SuspendThread failed|Internal CLR error' <<<"$output" || break
    done
    echo "$output"
    return $code
}

publish_for_windows() {
    local output
    output=$(dotnet publish "$1" -c Release -r win-x64 --self-contained -v q --nologo 2>&1) || { echo "$output" >&2; return 1; }
}
