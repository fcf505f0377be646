#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/types/live_list.h"

// The paths that scripts collect for `LuaFacade.PreloadAssetFromBuilder` and its kin, which take a copy. Only
// `Clear` empties the list.
class LuaPreloadPathsBuilder {
 public:
  using Paths = platform::LiveList<std::string>;

  static void Clear() { GetPaths().items.clear(); }
  static void AddPath(std::string_view path) { GetPaths().items.emplace_back(path); }
  static void AddActorID(int32_t actorID);
  static void AddVisualFXID(int32_t vfxId);
  static void AddSkillID(int32_t skillId);
  static Paths& GetPaths();
};
