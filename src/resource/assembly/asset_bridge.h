#pragma once

#include <string>
#include <vector>

#include "platform/core/delegate.h"
#include "platform/core/singleton.h"

namespace platform {
class SceneObject;
}

// An asset that content refers to, and how it is put back.
struct AssetEntry {
  std::string asset;
  std::vector<std::string> tokens;
};
struct AssetEntryEx : AssetEntry {};

// The components by which content carries such entries hand them to these.
template <class Entry> struct AssetBridgeHook {
  using Parser = platform::Action<platform::SceneObject&, const std::vector<Entry>&>;
  static AssetBridgeHook& Instance() { return platform::Singleton<AssetBridgeHook>(); }

  Parser Parse;
};
using AssetBridge = AssetBridgeHook<AssetEntry>;
using AssetBridgeEx = AssetBridgeHook<AssetEntryEx>;
