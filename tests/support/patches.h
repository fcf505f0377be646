#pragma once

#include "standin/http/http_server.h"
#include "support/entries.h"

namespace test {
// Patches on the server, from files such as "1.3.0.5/lua/main.lua". The first leads from 1.3.0.4, which the
// sample content ships. From now on they are offered by the server's cfg, and by the `SystemConfig` of the
// running client.
//
// The patches lie in "/patches/": "list.xml", "package1.3.0.4-1.3.0.5.pkg", "package1.3.0.5-1.3.0.6.pkg".
void OfferPatches(standin::HttpServer& server, const Entries& changed);
}  // namespace test
