# Sourced by commands that open the window, after setup.sh: system libraries, and a display where there is none.

# Installs Debian packages as root or in CI; otherwise names the command.
install_packages() {
  local how=(apt-get install -y --no-install-recommends "$@")
  if command -v apt-get >/dev/null; then
    if [[ $(id -u) == 0 || -n "${CI:-}" ]]; then
      local as=()
      [[ $(id -u) == 0 ]] || as=(sudo -n)
      echo "Installing $*."
      "${as[@]}" "${how[@]}" >"$logs/packages.log" 2>&1 && return 0
      "${as[@]}" apt-get update >>"$logs/packages.log" 2>&1 && "${as[@]}" "${how[@]}" >>"$logs/packages.log" 2>&1 && return 0
    fi
    echo "Missing: $*. Install them with: sudo ${how[*]}" >&2
  else
    echo "Missing: $*. Install them with your system's package manager." >&2
  fi
  return 1
}

has_library() { [[ $(uname) != Linux || $(/sbin/ldconfig -p 2>/dev/null || ldconfig -p) == *"$1"* ]]; }

has_display() { [[ $(uname) != Linux || -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ]]; }

# What a window needs, all asked for at once.
prepare_window() {
  local missing=()
  has_library libGL.so.1 || missing+=(libgl1 libgl1-mesa-dri)
  for name in X11.so.6:libx11-6 Xext.so.6:libxext6 Xrandr.so.2:libxrandr2 Xcursor.so.1:libxcursor1 Xi.so.6:libxi6; do
    has_library "lib${name%%:*}" || missing+=("${name##*:}")
  done
  has_display || command -v Xvfb >/dev/null || missing+=(xvfb)
  ((${#missing[@]} == 0)) || install_packages "${missing[@]}"
}

# Starts a virtual display where there is none, and ends it with the script.
prepare_display() {
  ! has_display || return 0
  local told
  told=$(mktemp)
  Xvfb -displayfd 3 -screen 0 2560x1440x24 -nolisten tcp -noreset 3>"$told" 2>"$logs/display.log" &
  virtual_display=$!
  trap 'kill "$virtual_display" 2>/dev/null' EXIT
  for _ in {1..100}; do [[ -s "$told" ]] && break; sleep 0.05; done
  [[ -s "$told" ]] || { echo "The virtual display did not start; see $logs/display.log." >&2; return 1; }
  export DISPLAY=":$(head -n 1 "$told")" SDL_VIDEO_DRIVER=x11 virtual_display
  rm -f "$told"
  echo "There is no display here: drawing on a virtual one ($DISPLAY)."
}
