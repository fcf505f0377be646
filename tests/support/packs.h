#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "standin/http/http_server.h"
#include "support/entries.h"

namespace test {
// A row of the list of packs.
struct OfferedPack {
  std::string name;
  int32_t level = 0;
  bool isNecessary = true;
  int64_t size = 1 << 20;               // as the list says
  std::optional<std::string> zip = {};  // by default one with the file "NAME.u", which holds the name
};

// Puts the packs of a small package on the server, in "/packs/", with both lists and "cfg.xml", which has the
// `settings`, too. Each pack brings the asset NAME, and until then "no NAME" stands in. Each call
// makes new zips, with other digests. Gives the path of each pack on the server, by its name. It needs a
// started world.
Entries OfferPacks(standin::HttpServer& server, const std::vector<OfferedPack>& packs,
                   std::string_view settings = {});
}  // namespace test
