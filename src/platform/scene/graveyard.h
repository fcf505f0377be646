#pragma once

#include <memory>
#include <vector>

#include "platform/scene/scene_object.h"

namespace platform {
// Holds what was destroyed: first until its last calls, then until no call can be using its memory.
class Graveyard {
 public:
  enum class When { AtEndOfFrame, Now };

  static Graveyard& Instance();

  // Does nothing for what is destroyed already.
  void Take(SceneObject& tree, When when);
  void Take(Component& component, When when);

  // Makes the last calls of all that waits, in the order of its coming, and of what those calls destroy.
  void MakeLastCalls();
  // Makes the last calls, and then frees the memory: of ended routines, of the dead, of the retired. Never
  // call it inside a hook.
  void Clear();

 private:
  // A tree or a component; neither, once it was taken out of turn.
  struct Remains {
    std::unique_ptr<SceneObject> tree;
    std::unique_ptr<Component> component;
  };

  void Accept(Remains remains, When when);
  void Bury(Remains remains);
  static SceneObject& TreeOf(const Remains& remains);
  static void SetTreeAlive(SceneObject& tree, bool alive);

  std::vector<Remains> waiting;
  std::vector<Remains> dead;
  std::vector<Remains> beingFreed;
};
}  // namespace platform
