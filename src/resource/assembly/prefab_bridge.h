#pragma once

#include <string>

#include "platform/data/value.h"
#include "resource/assembly/asset_bridge.h"

// Assembles the whole tree of its object by a description.
class PrefabBridge final : public AssemblingComponent {
 public:
  // The "settings" of the description have entries for some of the objects, by their number: the root is 0,
  // and each child follows all that lies below the one before it.
  static void RecoverGameObject(platform::SceneObject& root, const platform::Map& description);

  std::string physicalPath;  // of the description

 private:
  void Assemble() override;
};
