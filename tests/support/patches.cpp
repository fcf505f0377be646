/*
 * Builds patches from the changed files, serves them with their list, and points both the running
 * client and the served cfg to them. The cfg is formatted from the values just stored in
 * `SystemConfig`, so the two cannot name different versions or addresses.
 */
#include "support/patches.h"

#include <fmt/format.h>

#include "foundation/system/system_config.h"
#include "tools/content_builder/patches.h"

namespace test {
void OfferPatches(standin::HttpServer& server, const Entries& changed) {
  const builder::Patches patches = builder::BuildPatches(changed, "1.3.0.4", ".pkg");
  server.Put("/patches/list.xml", patches.list);
  for (const auto& [name, zip] : patches.packages) server.Put("/patches/" + name, zip);

  // The singleton changes in place: whatever reads it from now on sees the new version without a
  // restart.
  SystemConfig& config = SystemConfig::Instance();
  config.ResourceVersion = patches.version;
  config.PackageUrl = server.Address() + "/patches/";
  config.PackageMd5Url = config.PackageUrl + "list.xml";
  // In place of the sample's cfg file for this version, to which every client is sent.
  server.Put("/cfg/1.3.0.xml",
             fmt::format("<cfg><ProgramVersion>1.3.0</ProgramVersion><ResourceVersion>{}</ResourceVersion>"
                         "<PackageUrl>{}</PackageUrl><PackageMd5List>{}</PackageMd5List>"
                         "<parent>{}/cfg/common.xml</parent></cfg>",
                         config.ResourceVersion, config.PackageUrl, config.PackageMd5Url, server.Address()));
}
}  // namespace test
