#!/usr/bin/env bash
# Usage: tour_test.sh TOUR CONTENT BUILDER SOURCES
# A chapter fails the run when it misses what it tells of, and when it meets an error that it does not tell of.
set -euo pipefail
tour=$1 content=$2 builder=$3 sources=$4
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT

# fails_with CONTENT CHAPTER WORDS
fails_with() {
  if said=$("$tour" --content "$1" "$2" 2>&1) || [[ $said != *"$3"* ]]; then
    echo "The chapter $2 did not fail with '$3': $said"
    exit 1
  fi
}

"$tour" --content "$content" kernel >/dev/null

# Somebody who asks for nothing hears a story, and how to go on.
said=$("$tour" --content "$content" --pictures "$work/pictures" --frames 30)
[[ $said == *'Ann'*"pictures are $work/pictures/game-"*'--list'*'./run all'* && -f $work/pictures/game-01-update.png ]] || {
  echo "The tour alone said: $said"
  exit 1
}

cp -r "$content/resources" "$work"
camp=$work/resources/scripts/camp.text
sed -i 's/hangs over/lies under/' "$camp"
fails_with "$work" kernel 'it did not see the line "hangs over the Gate"'
cp "$content/resources/scripts/camp.text" "$camp"
echo 'error("surprise")' >>"$camp"
fails_with "$work" kernel 'it did not expect'

# A change in the game's ground or scripts is there as soon as the content is built.
cp -r "$sources" "$work/sources"
sed -i 's/[#~^]/./g' "$work/sources/grids/1000.txt"
"$builder" "$work/sources" "$work/built"
said=$("$tour" --content "$work/built" paths)
[[ $said == *'the straight way is free'*'walk to every free place'* ]] || {
  echo "One still walks around walls that have gone: $said"
  exit 1
}
echo 'error("surprise")' >"$work/sources/scripts/entities/Pet.lua"
"$builder" "$work/sources" "$work/built"
fails_with "$work/built" world 'entities/Pet.lua:1: surprise'
