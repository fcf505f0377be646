# shellcheck shell=bash
# What ./run and ./test share: packages, configuring, building. All of it talks on standard error only.

root=$(realpath "$(dirname "${BASH_SOURCE[0]}")/..")
builds=$(realpath --canonicalize-missing "${BUILD_DIR:-$root/build}")
jobs=${JOBS:-$(nproc)}

fail() {
  echo "$*" >&2
  exit 1
}

# is_there PROGRAM, or is_there '<HEADER>', or is_there /PATH
is_there() {
  [[ $1 != /* ]] || { [[ -f $1 ]]; return; }
  [[ $1 == '<'*'>' ]] || { command -v "$1" >/dev/null; return; }
  local header
  for header in /usr/{,local/}include/{,*/}"${1:1:-1}"; do
    [[ -f $header ]] && return
  done
}

missing_packages() {
  local package sign
  while read -r package sign; do
    [[ $package != [a-z]* ]] || is_there "$sign" || echo "$package"
  done <"$root/tools/packages.txt"
}

# Without its font a picture has bars for letters, and all else works.
needed_packages() { missing_packages | grep -v '^fonts-' || true; }

# try_to_install PACKAGE...: says why, if it does not even try.
try_to_install() {
  local sudo=() log
  is_there apt-get || { echo "Please install what Debian calls: $*"; return; }
  if ((EUID != 0)); then
    is_there sudo || { echo "Please have root run: apt-get install $*"; return; }
    sudo=(sudo)
  fi
  echo "Installing $*"
  local apt=("${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=300)
  "${apt[@]}" update || true # a source that is down may not be one that we need
  log=$("${apt[@]}" install --no-install-recommends "$@" 2>&1 </dev/null) || echo "$log"
}

install_packages() {
  local missing
  mapfile -t missing < <(needed_packages)
  if ((${#missing[@]})); then
    try_to_install "${missing[@]}" >&2
    mapfile -t missing < <(needed_packages)
    ((${#missing[@]} == 0)) || fail "Still missing: ${missing[*]}"
  fi
  mapfile -t missing < <(missing_packages) # the font, alone: one package that cannot be had stops all others
  ((${#missing[@]} == 0)) || try_to_install "${missing[@]}" >&2
}

# Ninja notices every later change by itself, except one of the presets.
configure() {
  local preset=$1 log
  local used=$builds/$preset/presets_used.json
  [[ -f $used && $(<"$used") == "$(<"$root/CMakePresets.json")" ]] && return

  echo "Configuring $builds/$preset" >&2
  log=$(cmake -S "$root" -B "$builds/$preset" --preset "$preset" --fresh 2>&1) || fail "$log"
  cp "$root/CMakePresets.json" "$used"
}

# Passes on what the compiler says. Ninja's steps become one line on a terminal, and one per tenth in a log.
show_progress() {
  local line wipe='' tenth shown=-1
  [[ -t 2 ]] && wipe=$'\r\e[K'
  while IFS= read -r line; do
    case $line in
      *'Re-checking globbed'* | *'Re-running CMake'* | 'ninja: no work'* | 'ninja: Entering'* | '-- '*) ;;
      '[step '*)
        [[ $line =~ ([0-9]+)/([0-9]+) ]]
        tenth=$((10 * BASH_REMATCH[1] / BASH_REMATCH[2]))
        if [[ $wipe ]]; then
          printf '%sBuilding %s ' "$wipe" "${BASH_REMATCH[0]}"
        elif ((tenth != shown)); then
          echo "Building ${BASH_REMATCH[0]}"
        fi
        shown=$tenth
        ;;
      *) printf '%s%s\n' "$wipe" "$line" ;;
    esac
  done
  printf '%s' "$wipe"
} >&2

# build PRESET TARGET...: does all that is missing for the targets to lie in $builds/PRESET/bin.
build() {
  local preset=$1
  shift
  [[ $jobs =~ ^[1-9][0-9]*$ ]] || fail "JOBS must be a number above 0, not '$jobs'."
  install_packages
  mkdir -p "$builds/$preset"
  {
    flock 9 # two commands at once would spoil each other's files
    configure "$preset"
    NINJA_STATUS='[step %f/%t] ' ninja -C "$builds/$preset" -j "$jobs" "$@" 2>&1 | show_progress
  } 9>"$builds/$preset/lock"
}
