/*
 * Sets up the packs of a small package on a server: a zip for each, two XML lists that describe
 * them, and a cfg that leads to the lists. Digests are taken over finished bytes, so the zips come
 * first, then the lists, then the cfg.
 */
#include "support/packs.h"

#include <fmt/format.h>

#include "foundation/crypto/md5_utils.h"
#include "foundation/text/text_utils.h"
#include "support/zips.h"

namespace test {
Entries OfferPacks(standin::HttpServer& server, const std::vector<OfferedPack>& packs,
                   std::string_view settings) {
  Entries paths;
  int id = 0;
  std::string list, mapping;
  for (const OfferedPack& pack : packs) {
    // A pack "a/b" without bytes of its own gets a zip with the file "a/b.u", which holds "a/b".
    const std::string zip = pack.zip ? *pack.zip : ZipOf({{pack.name + ".u", pack.name}}, ZipPassword());
    const std::string digest = MD5Utils::CreateMD5(zip);
    std::string& path = paths[pack.name];
    // "a/b" becomes "a$b", which keeps the pack directly in "/packs/". With the digest in the
    // name, other bytes get another path.
    path = fmt::format("/packs/{}_{}.pkg", foundation::ReplaceAll(pack.name, "/", "$"), digest);
    server.Put(path, zip);
    // The size is the one offered, whatever the zip's real length. The ids count from 1, and the
    // mapping below reuses each.
    list += fmt::format(
        "<r><id_i>{}</id_i><PackageName_s>{}</PackageName_s><Md5_s>{}</Md5_s>"
        "<IsNecessary_i>{:d}</IsNecessary_i><Level_i>{}</Level_i><FileSize_i>{}</FileSize_i></r>",
        ++id, pack.name, digest, pack.isNecessary, pack.level, pack.size);
    mapping += fmt::format(
        "<r><id_i>{0}</id_i><SourcePath_s>{1}</SourcePath_s><PackageName_s>{1}</PackageName_s>"
        "<TargetPath_s>no {1}</TargetPath_s></r>",
        id, pack.name);
  }

  std::string cfg = fmt::format("<WebResourceUrl>{}/packs/</WebResourceUrl>", server.Address());
  // Serves one list and adds its address and digest to `cfg`, so both calls must come before
  // "cfg.xml" is put together.
  const auto put = [&](std::string_view name, std::string_view rows) {
    const std::string xml = fmt::format("<root>{}</root>", rows);
    server.Put(fmt::format("/packs/{}.xml", name), xml);
    cfg += fmt::format("<{0}>{1}/packs/{0}.xml</{0}><{0}Md5>{2}</{0}Md5>", name, server.Address(),
                       MD5Utils::CreateMD5(xml));
  };
  put("AddtiveResourceList", list);
  put("ResourceMapping", mapping);
  server.Put("/packs/cfg.xml", fmt::format("<cfg>{}{}</cfg>", cfg, settings));
  return paths;
}
}  // namespace test
