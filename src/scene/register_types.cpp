#include "scene/register_types.h"

#include "platform/script/binding.h"
#include "scene/additive/scene_triggers.h"

namespace scene {
using namespace platform;

void RegisterTypes(TypeRegistry& types) {
  types.Add<SceneWaitingArea, Component>("SceneWaitingArea");
  types.Add<DynamicViewController, Component>("DynamicViewController");
}
}  // namespace scene
