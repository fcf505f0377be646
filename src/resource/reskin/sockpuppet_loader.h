#pragma once

#include <string>
#include <string_view>

#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"

// A reskinned build stores its bundles and single pictures under other names. Only plain file names are
// taken into its maps; any other is refused with an error line.
class SockpuppetLoader {
 public:
  using Names = platform::OrderedMap<std::string, std::string>;

  static SockpuppetLoader& Instance() { return platform::Singleton<SockpuppetLoader>(); }

  // Lines of "stored name|bundle name", the latter in lower case. An empty text only switches the mapping
  // off.
  void Initialize(std::string_view nameMap);
  // The stored names of single pictures, by their names in the game.
  void SetSingleSprites(const Names& sprites);

  // Both give back a name as it is if nothing is stored under another one. The case of bundle names doesn't
  // count.
  std::string GetSockpuppetName(std::string_view name) const;
  std::string GetSingleSpriteName(std::string_view name) const;

  bool Sockpuppet = false;  // names are mapped

 private:
  Names dictNameReference;
  Names dictSingleSpriteReference;
};
