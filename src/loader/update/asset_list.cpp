#include "loader/update/asset_list.h"

#include "platform/data/json.h"

using namespace platform;

AssetList AssetList::Parse(std::string_view json) {
  AssetList list;
  const Map manifest = ParseJson(json).As<Map>();
  const Value* files = manifest.Find("assetMemoryDict");
  if (!files || files->IsNone()) return list;
  for (const auto& [path, flags] : files->As<Map>()) list.assetMemoryDict.Set(path, flags.As<int32_t>());
  return list;
}
