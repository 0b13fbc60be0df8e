# A screen that cannot be opened is told, instead of a silent end.
. "$(dirname "$0")/../window.sh"
! DISPLAY=:9999 dotnet "$program" --data "$folder/data" >"$folder/output" 2>&1
grep -q "The screen :9999 cannot be opened" "$folder/output"
