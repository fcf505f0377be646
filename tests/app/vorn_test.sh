#!/usr/bin/env bash
# Usage: vorn_test.sh VORN
# The program as a user meets it: its status, its lines and its signals.
set -euo pipefail
vorn=$1
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT

fail() {
  echo "$*"
  exit 1
}

# The protobuf library is for tests and benchmarks. Linked in either way, it leaves its name in the program.
! grep -qaE 'libprotobuf|6google8protobuf' "$vorn" || fail "It links the protobuf library"

said=$("$vorn" --data "$data" --scene camp --fast --frames 3000 2>&1) || fail "--frames ended with $?: $said"
[[ $said == Welcome* ]] || fail "The script of the camp did not run: $said"

for wrong in --quick '--data /nowhere'; do
  # shellcheck disable=SC2086
  ! said=$("$vorn" --frames 1 $wrong 2>&1) || fail "$wrong ended with 0"
  [[ $said == vorn:* && $said != *$'\n'* ]] || fail "$wrong did not give one line: $said"
done

for signal in INT TERM; do
  exec {output}< <(exec "$vorn" --data "$data" --scene camp --frames 900)
  client=$!
  read -r -u "$output" # it runs once it has printed
  read -r -u "$output"
  SECONDS=0
  kill -s "$signal" "$client"
  wait "$client" || fail "SIG$signal ended it with $?"
  [[ $(cat <&"$output") == "Good night." ]] || fail "SIG$signal did not shut it down in order"
  ((SECONDS < 20)) || fail "SIG$signal did not end it"
done
