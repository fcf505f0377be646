#!/usr/bin/env bash
# Usage: content_builder_test.sh BUILDER
set -euo pipefail
builder=$1
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
cd "$work"

fail() {
  echo "$*"
  exit 1
}

mkdir -p sources/{scripts/lib,resources}
echo 'return 1' >sources/scripts/lib/one.lua
echo '{}' >sources/resources/box.json
"$builder" sources built
script=built/resources/scripts/lib/one.text
cmp sources/scripts/lib/one.lua $script

before=$(stat --format=%i $script)
rm sources/resources/box.json
"$builder" sources built
[[ $(stat --format=%i $script) == "$before" ]] || fail "It wrote a file that had not changed."
[[ ! -e built/resources/box.template ]] || fail "It kept what has no source any more."

for bad in resources/cut.json scripts/notes.md; do
  echo '{"name":' >sources/$bad
  ! said=$("$builder" sources built 2>&1) || fail "It took $bad."
  [[ $said == "content/$bad: "* ]] || fail "It did not name $bad: $said"
  rm sources/$bad
done
