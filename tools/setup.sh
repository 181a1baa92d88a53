# Sourced by the project's commands: what each of them needs on this machine.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
logs=$root/artifacts/logs
mkdir -p "$logs"
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

if ! command -v dotnet >/dev/null; then
  echo "The .NET 10 SDK is missing. Install it, for example: sudo apt-get install dotnet-sdk-10.0" >&2
  exit 1
fi

# Round fonts for all scripts of the game's languages, in the order of content/fonts.json. Without them the game takes the system's.
prepare_fonts() {
  local fonts="$root/content/fonts" work pack
  [[ -f "$fonts/NotoSansSC_800ExtraBold.ttf" ]] && return 0
  command -v npm >/dev/null || { echo "The game's fonts are missing, so it takes the system's. Install npm to have them fetched." >&2; return 0; }
  echo "Fetching fonts."
  work=$(mktemp -d)
  mkdir -p "$fonts"
  for pack in fredoka@0.4.1 nunito@0.4.2 m-plus-rounded-1c@0.4.4 mitr@0.4.1 baloo-2@0.4.2 jua@0.4.1 noto-sans-sc@0.4.3; do
    (cd "$work" && npm pack --silent "@expo-google-fonts/$pack" >/dev/null 2>&1 && tar xzf ./*.tgz && rm -f ./*.tgz) || echo "The font $pack could not be fetched." >&2
    cp "$work"/package/*/{Fredoka_400,Fredoka_600,Fredoka_700,Nunito_800ExtraBold.,MPLUSRounded1c_800,Mitr_600,Baloo2_700,Jua_400,NotoSansSC_800}*ttf "$fonts" 2>/dev/null || true
    rm -rf "$work/package"
  done
  rm -rf "$work"
  [[ -n "$(ls "$fonts")" ]] || rmdir "$fonts"
}
