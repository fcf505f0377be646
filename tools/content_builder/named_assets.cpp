/*
 * Searches config tables and action data for texts that mean an asset, and raises for the first
 * that the asset list doesn't have. The list is made once, as a sorted set, and each source is
 * then sent to a check by the folder it lies in. Action data has its text marks filled before it
 * is parsed; tables are read as they are.
 */
#include "tools/content_builder/named_assets.h"

#include <fmt/format.h>

#include <ranges>
#include <set>
#include <string_view>

#include "config/xml/security_parser.h"
#include "config/xml/xml_data_decoder.h"
#include "foundation/text/one_line.h"
#include "platform/core/error.h"
#include "platform/data/json.h"
#include "tools/content_builder/assets.h"
#include "tools/content_builder/text_marks.h"

namespace builder {
namespace {
using platform::List, platform::Map, platform::Value;
using Paths = std::set<std::string, std::less<>>;

constexpr std::string_view ProjectFolder = "Assets/Resources/";

// True if the extension or the folder is that of an asset.
bool MeansAsset(std::string_view text, const Paths& assets) {
  // Without a slash, npos + 1 wraps to 0 and the folder is empty. Otherwise it ends with the
  // slash: "icons/a" gives "icons/".
  const std::string_view folder = text.substr(0, text.find('/') + 1);
  // Paths with this beginning sort directly from it on, so if there are any, the first one found
  // here is one of them.
  const auto first = assets.lower_bound(folder);
  return IsAssetPath(text) || (!folder.empty() && first != assets.end() && first->starts_with(folder));
}

void ExpectAsset(std::string_view path, const Paths& assets, std::string_view place) {
  if (!assets.contains(path))
    throw platform::Error("{}: there is no asset {}", place, foundation::OneLine(path));
}

void CheckTable(const std::string& xml, const Paths& assets) {
  const SecurityParser document(xml);
  for (const auto& [id, cells] : XMLDataDecoder::xml2Dic(document.Root())) {
    for (const config::XmlCell& cell : cells) {
      if (MeansAsset(cell.text, assets)) ExpectAsset(cell.text, assets, fmt::format("row {}", id));
    }
  }
}

void CheckValue(const Value& value, const Paths& assets, std::string_view place) {
  if (const auto* text = value.GetIf<std::string>()) {
    // With the prefix a text has to be an asset, whatever its extension or folder; what is looked
    // up is the rest, "icons/a.png" for "Assets/Resources/icons/a.png".
    const bool hasPrefix = text->starts_with(ProjectFolder);
    const std::string_view path = std::string_view(*text).substr(hasPrefix ? ProjectFolder.size() : 0);
    if (hasPrefix || MeansAsset(path, assets)) ExpectAsset(path, assets, place);
  } else if (const List* items = value.GetIf<List>()) {
    for (const Value& item : *items) CheckValue(item, assets, place);
  } else if (const Map* members = value.GetIf<Map>()) {
    // Member names are not looked at, just their values. Numbers and other plain values pass.
    for (const auto& [name, member] : *members) CheckValue(member, assets, place);
  }
}

void CheckActionData(const std::string& json, const Paths& assets) {
  const Map records = platform::ParseJson(json).As<Map>();
  for (const auto& [id, record] : records) CheckValue(record, assets, fmt::format("id {}", id));
}
}  // namespace

void CheckNamedAssets(const FileSet& sources, const std::string& folder,
                      const std::vector<std::string>& assetFolders, const TextTable& texts) {
  const std::vector<std::string> list = ListAssets(sources, assetFolders, texts);
  const Paths assets(list.begin(), list.end());
  for (const std::string& path : std::views::keys(sources)) {
    WithSource(sources, path, [&](const std::string& source) {
      // With an empty `folder` this takes the unversioned tables alone, since the paths of a patch
      // begin with "patches/".
      if (path.starts_with(folder + "tables/")) CheckTable(source, assets);
      if (path.starts_with(folder + "action_data/"))
        CheckActionData(FillMarks(source, texts, ".json"), assets);
    });
  }
}
}  // namespace builder
