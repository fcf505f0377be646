/*
 * Sorts built asset bundles into packs and writes each as a zip with a password under
 * server/packs/, along with a list of the packs and a mapping of their assets. It reads the
 * manifest and the bundles from `built`, so both have to be there before `AddPacks` runs. The
 * central state is `users`, which tells for each bundle the packs whose assets need it; a bundle
 * goes into a pack if no other needs it.
 */
#include "tools/content_builder/packs.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <map>
#include <set>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/crypto/md5_utils.h"
#include "foundation/files/io_utils.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/data/json.h"
#include "platform/data/xml.h"
#include "tools/content_builder/patches.h"
#include "tools/content_builder/tab_table.h"
#include "tools/content_builder/text_marks.h"

namespace builder {
namespace {
using platform::Error, platform::List, platform::Map, platform::Value, platform::XmlElement;

constexpr std::string_view PackSuffixId = "110030";
// The marks in these paths are filled from the text table before use.
constexpr const char* PackedBundles = "StreamingAssets/@{110023}/";
constexpr const char* PackedManifest = "StreamingAssets/@{110023}/@{110024}";
constexpr std::string_view ServedPacks = "server/packs/";
constexpr std::string_view ThePackage;  // the pack of what never leaves it

XmlElement ListRow(std::initializer_list<std::pair<const char*, std::string>> cells) {
  XmlElement row{"record"};
  for (const auto& [name, text] : cells) row.children.push_back({name, text});
  return row;
}

class PackBuilder {
 public:
  PackBuilder(const FileSet& sources, const TextTable& texts, FileSet& built)
      : sources(sources), texts(texts), built(built) {
    // `at` throws if the manifest hasn't been built yet.
    const auto manifest = platform::ParseJson(built.at(FillMarks(PackedManifest, texts))).As<Map>();
    for (const auto& [asset, bundles] : manifest.Find("assetDependenceDict")->As<Map>()) {
      // An asset with an empty list gets no entry in `needs`, so each entry has at least one
      // bundle and `back()` and `end() - 1` below are valid.
      for (const Value& bundle : bundles.As<List>()) needs[asset].push_back(bundle.As<std::string>());
    }
  }

  void Build() {
    // The passes build on each other: assets are tested against the known packs, users need the
    // pack of each asset, and mappings and packs need all users. Hence the tables are read more
    // than once.
    ForEachPack([&](Cells row) { TakePack(row[0]); });
    ForEachAsset([&](Cells row) { TakeAsset(row[0], row[1]); });
    NoteUsers();
    ForEachAsset([&](Cells row) { AddMapping(row[0], row[1], row[2]); });
    ForEachPack([&](Cells row) { AddPack(row[0], row[1], row[2]); });
    AddFile(fmt::format("{}AddtiveResourceList.xml", ServedPacks), packList.ToString(), built);
    AddFile(fmt::format("{}ResourceMapping.xml", ServedPacks), mappings.ToString(), built);
  }

 private:
  void ForEachPack(const std::function<void(Cells)>& take) const {
    WithSource(sources, PacksPath,
               [&](const auto& table) { ForEachRow(table, "pack\tlevel\tnecessary", take); });
  }
  void ForEachAsset(const std::function<void(Cells)>& take) const {
    WithSource(sources, PackedAssetsPath, [&](const auto& table) {
      ForEachRow(FillMarks(table, texts), "asset\tpack\tsubstitute", take);
    });
  }

  void TakePack(std::string_view pack) {
    if (pack.empty()) throw Error("a pack needs a name");
    // The name is a part of its address, and what stands behind these would not be.
    if (pack.find_first_of("#%?") != pack.npos)
      throw Error("the pack {} can't be fetched by that name", pack);
    if (!packs.emplace(pack).second) throw Error("the pack {} is there twice", pack);
  }

  void TakeAsset(std::string_view asset, std::string_view pack) {
    CheckAsset(asset);
    if (!packs.contains(pack)) throw Error("there is no pack {}", pack);
    // An asset belongs to one pack at most, or its mapping would be ambiguous.
    if (!packOf.emplace(asset, pack).second) throw Error("{} is there twice", asset);
  }

  void CheckAsset(std::string_view asset) const {
    if (!needs.contains(asset)) throw Error("there is no asset {}", asset);
  }

  void NoteUsers() {
    std::set<std::string_view> parts;  // bundles that other assets need
    // Leaves out the last bundle, the asset's own, so that an asset doesn't count as a part of
    // itself.
    for (const auto& [asset, bundles] : needs) parts.insert(bundles.begin(), bundles.end() - 1);
    // An asset that has no row and is just a part of others isn't noted itself; its bundle follows
    // those that need it. If a menu in the pack "ui" is the sole user of an icon, the icon's
    // bundle has "ui" as its one user and goes there too. What nothing else needs, or what is
    // named outside the assets, counts for the first package.
    for (const auto& [asset, bundles] : needs) {
      if (const auto row = packOf.find(asset); row != packOf.end()) {
        NoteUser(asset, row->second);
      } else if (!parts.contains(bundles.back()) || IsNamedBesideAssets(asset)) {
        NoteUser(asset, ThePackage);
      }
    }
  }

  void NoteUser(std::string_view asset, std::string_view pack) {
    // `emplace` keeps the first asset for each pack, as an example for error messages. So the size
    // of the inner map is the number of different packs, not of assets.
    for (const std::string& bundle : needs.find(asset)->second) users[bundle].emplace(pack, asset);
  }

  bool IsNamedBesideAssets(std::string_view asset) const {
    // A plain search of the text, so an asset also counts when its name is part of a longer one.
    return std::ranges::any_of(sources, [&](const auto& source) {
      return !source.first.starts_with("assets/") && source.second.find(asset) != std::string::npos;
    });
  }

  void AddMapping(std::string_view asset, std::string_view pack, std::string_view substitute) {
    // Looks at the asset's own bundle. `NoteUsers` has noted it for each asset with a row, so `at`
    // finds it. If another pack or the first package needs it too, it can't move, and the error
    // names the asset that holds it.
    for (const auto& [otherPack, user] : users.at(needs.find(asset)->second.back())) {
      if (otherPack != pack) throw Error("{} can't lie in {}, for {} needs it", asset, pack, user);
    }
    if (!substitute.empty()) CheckSubstitute(substitute, asset);
    // Ids count from 1, in the order of the rows.
    mappings.children.push_back(ListRow({{"id_i", std::to_string(mappings.children.size() + 1)},
                                         {"SourcePath_s", std::string(asset)},
                                         {"PackageName_s", std::string(pack)},
                                         {"TargetPath_s", std::string(substitute)}}));
  }

  void CheckSubstitute(std::string_view substitute, std::string_view asset) const {
    CheckAsset(substitute);
    // A substitute that lay in a pack could be as absent as the asset it stands in for.
    if (packOf.contains(substitute)) throw Error("{} lies in a pack itself", substitute);
    // Compares the extensions, from the last dot on.
    if (substitute.substr(substitute.rfind('.')) != asset.substr(asset.rfind('.')))
      throw Error("{} is of another kind than {}", substitute, asset);
  }

  void AddPack(std::string_view pack, std::string_view level, std::string_view necessary) {
    if (necessary != "yes" && necessary != "no") throw Error("\"{}\" is neither yes nor no", necessary);
    const FileSet bundles = BundlesOf(pack);
    // Also raised if each bundle of its assets is shared with another pack or has no file.
    if (bundles.empty()) throw Error("the pack {} has nothing in it", pack);
    const std::string zip = ZippedWithPassword(bundles);
    // The digest is of the finished zip, password and all, and stands both in the list and in the
    // file name, so the two agree and a changed pack gets a new name.
    const std::string digest = MD5Utils::CreateMD5(zip);
    packList.children.push_back(ListRow({{"id_i", std::to_string(packList.children.size() + 1)},
                                         {"PackageName_s", std::string(pack)},
                                         {"Md5_s", digest},
                                         {"IsNecessary_i", necessary == "yes" ? "1" : "0"},
                                         {"Level_i", std::to_string(foundation::ParseNumber<int32_t>(level))},
                                         {"FileSize_i", std::to_string(zip.size())}}));
    // Keeps all packs in one folder: "ui/shop" becomes "ui$shop", followed by "_", the digest and
    // the suffix.
    const std::string file = foundation::ReplaceAll(pack, "/", "$");
    AddFile(fmt::format("{}{}_{}{}", ServedPacks, file, digest, texts.Get(PackSuffixId)), zip, built);
  }

  // By the names under which the client looks for them.
  FileSet BundlesOf(std::string_view pack) const {
    const std::string folder = FillMarks(PackedBundles, texts);
    FileSet bundles;
    for (const auto& [bundle, usersByPack] : users) {
      // A bundle that two packs need goes into neither, and one that the first package needs stays
      // out as well.
      if (usersByPack.size() > 1 || !usersByPack.contains(pack)) continue;
      const std::string name = IOUtils::PathNormalize(bundle);
      // A material of the first package has no file.
      if (const auto file = built.find(folder + name); file != built.end())
        bundles.insert({name, file->second});
    }
    return bundles;
  }

  const FileSet& sources;
  const TextTable& texts;
  FileSet& built;

  // The bundles of each asset, its own last.
  std::map<std::string, std::vector<std::string>, std::less<>> needs;
  std::set<std::string, std::less<>> packs;
  std::map<std::string, std::string, std::less<>> packOf;  // by the asset
  // Of each bundle: the packs whose assets need it, each with one of these.
  std::map<std::string, std::map<std::string, std::string, std::less<>>, std::less<>> users;
  XmlElement packList{"packs"}, mappings{"mappings"};
};
}  // namespace

void AddPacks(const FileSet& sources, const TextTable& texts, FileSet& built) {
  PackBuilder(sources, texts, built).Build();
}
}  // namespace builder
