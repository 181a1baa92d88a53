# Sourced by the project's commands: what each of them needs on this machine.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
logs=$root/artifacts/logs
mkdir -p "$logs"
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

if ! command -v dotnet >/dev/null; then
  echo "The .NET 10 SDK is missing. Install it, for example: sudo apt-get install dotnet-sdk-10.0" >&2
  exit 1
fi

# Prints what a build found wrong. What kept it from starting, such as an old SDK, stands at the end of its log.
show_errors() { grep -E 'error|warning' "$1" | sort -u | head -40 | grep . || tail -n 20 "$1"; }
