#!/usr/bin/env bash
# Usage: tour_test.sh TOUR CONTENT
# A chapter fails the run when it misses what it tells of, and when it meets an error that it does not tell of.
set -euo pipefail
tour=$1 content=$2
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT

# fails_with EDIT WORDS: the tour, after that edit of the camp's script.
fails_with() {
  cp -r "$content/resources" "$work"
  sed -i "$1" "$work/resources/scripts/camp.text"
  if said=$("$tour" --content "$work" kernel 2>&1) || [[ $said != *"$2"* ]]; then
    echo "After '$1' the tour did not fail with '$2': $said"
    exit 1
  fi
}

"$tour" --content "$content" kernel >/dev/null
fails_with 's/hangs over/lies under/' 'it did not see the line "hangs over the Gate"'
fails_with '$a error("surprise")' 'it did not expect'
