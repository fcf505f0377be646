#!/usr/bin/env bash
# The floor check passes a made-up tree, and fails once bad includes join it, naming each.
set -euo pipefail

check_floors=$(realpath "$(dirname "$0")/../../tools/check_floors")
tree=$(mktemp -d)
trap 'rm -rf "$tree"' EXIT
cd "$tree"
mkdir -p app demo standin tests src/{combat,config,engine/start,loader/{files,screens},net,platform/script,proto/codec,ui/controls}

# Takes rows of a file and what it includes.
add_includes() {
  while read -r file include; do echo "#include $include" >>"$file"; done
}

add_includes <<'END'
app/good.cpp                    "engine/start/client.h"
src/combat/good.cpp             "world/entity.h"
src/loader/good.cpp             "ui/controls/label.h"
src/net/good.cpp                "platform/script/binding.h"
src/net/link.h                  <fmt/core.h>
src/net/link.h                  <vector>
src/loader/files/good.cpp       "loader/hooks.h"
src/loader/hooks.h              "loader/files/good.h"
src/loader/screens/good.cpp     "loader/files/good.h"
src/platform/good.cpp           <net/if.h>
src/platform/script/binding.h   <lua.hpp>
src/proto/codec/record_text.h   "proto/codec/fields.h"
tests/good.cpp                  "standin/server.h"
END
"$check_floors" "$tree"

add_includes <<'END'
app/bad.cpp                     "support/world_test.h"
demo/bad.h                      "platform/script/binding.h"
src/combat/bad.h                "world/entity.h"
src/config/bad.h                "net/link.h"
src/engine/bad.cpp              <vector>
src/engine/start/bad.cpp        "demo/tour.h"
src/loader/files/bad.cpp        "loader/screens/good.h"
src/net/bad.h                   "net/../hud/bar.h"
src/net/bad.h                   <asio.hpp>
src/platform/bad.cpp            "net/link.h"
src/platform/bad.cpp            <net/link.h>
src/proto/bad.h                 "proto/codec/fields.h"
src/ui/controls/bad.cpp         "ui/window.h"
standin/bad.cpp                 "net/link.h"
END
"$check_floors" "$tree" >said || echo "status $?" >>said
diff --unified - said <<'END'
src/engine/bad.cpp: lies in no room
app/bad.cpp:1: support/world_test.h is barred from app/
demo/bad.h:1: platform/script/binding.h is for sources only
src/combat/bad.h:1: world/entity.h goes sideways from combat to world
src/config/bad.h:1: net/link.h goes sideways from config to net
src/engine/start/bad.cpp:1: demo/tour.h is in no room
src/net/bad.h:1: net/../hud/bar.h is not written from the top
src/net/bad.h:2: asio.hpp is a library's header in a header
src/platform/bad.cpp:1: net/link.h climbs from platform to net
src/platform/bad.cpp:2: net/link.h climbs from platform to net
src/proto/bad.h:1: proto/codec/fields.h is for sources only
src/ui/controls/bad.cpp:1: ui/window.h climbs from ui/controls to ui
standin/bad.cpp:1: net/link.h is barred from standin/
src/loader/files: lies in a circle of folders that include each other
src/loader/screens: lies in a circle of folders that include each other
status 1
END
