#!/usr/bin/env bash
# Each pattern finds the rooms of a made-up tree that hold such tests, or nothing where no source can tell.
set -euo pipefail

find_tests=$(realpath "$(dirname "$0")/../../tools/find_tests")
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
  found=$("$find_tests" "$pattern" . | paste -sd ' ')
  [[ $found == "$rooms" ]] || { echo "'$pattern' found '$found'" && exit 1; }
done <<'END'
Close                 net ui/controls
Links.Close           net
Links*Open            net
Name.Op               net
Link??Close           net
Label                 ui/controls
Labels.*/Bold         ui/controls
EXPECT
Links.Close:Labels.*
check
END
