#!/usr/bin/env bash
# Each pattern finds the rooms of a made-up tree that hold such tests, "any" where no source can tell, or "none".
set -euo pipefail

root=$(realpath "$(dirname "$0")/../..")
tree=$(mktemp -d)
trap 'rm -rf "$tree"' EXIT
cd "$tree"
mkdir -p net/proxy ui/controls

cat >CMakeLists.txt <<'END'
add_room_tests(net)
add_room_tests(ui/controls SHARES 4)
add_test(NAME tools/check COMMAND check.sh)
END
cat >net/proxy/link_test.cpp <<'END'
#include "label.h"
TEST(Links, Close) { EXPECT_TRUE(Label()); }
TEST_F(LinksWithAVeryLongName,
       Open) {}
END
cat >ui/controls/label_test.cpp <<'END'
INSTANTIATE_TEST_SUITE_P(, Labels, testing::Values("Bold"));
TEST_P(Labels, Close) {}
END

while read -r pattern rooms; do
  found=$("$root/tools/find_tests" "$pattern" . 2>/dev/null | paste -sd ' ') && found=${found:-any} || found=none
  [[ $found == "$rooms" ]] || { echo "'$pattern' found '$found'" && exit 1; }
done <<'END'
Close                 net ui/controls
Links.Close           net
Links*Open            net
Name.Op               net
Link??Close           net
Label                 ui/controls
Labels.*/Bold         ui/controls
Labels.Close/12Bold   ui/controls
EXPECT                none
Links(Close           none
Links.Close:Labels.*  any
check                 any
END

# Without any job the build would fail.
said=$(JOBS=0 BUILD_DIR=$tree/build "$root/test" Mistyped 2>&1) || true
[[ $said == "No test matches 'Mistyped'." ]] || { echo "./test first said: $said" && exit 1; }
