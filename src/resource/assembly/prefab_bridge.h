#pragma once

#include <string>

#include "platform/data/value.h"
#include "platform/scene/component.h"

// Assembles its object by a description as soon as it is made.
class PrefabBridge final : public platform::Component {
 public:
  // The whole tree. `settings` has entries for some of its objects, by their number: the root is 0, and each
  // child follows all that lies below the one before it.
  static void RecoverGameObject(platform::SceneObject& root, const platform::Map& settings);

  std::string physicalPath;  // of the description

 private:
  void OnCreated() override;
};
