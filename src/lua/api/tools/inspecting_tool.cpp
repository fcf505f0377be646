#include "lua/api/tools/inspecting_tool.h"

#include <utility>

#include "foundation/system/engine_prop_utils.h"

void InspectingTool::Inspect(std::unique_ptr<BeInspectedObject> inspector, platform::SceneObject& object) {
  using enum platform::RuntimePlatform;
  const platform::RuntimePlatform here = EnginePropUtils::Instance().Platform;
  if (here == WindowsEditor || here == MacEditor)
    object.Add<BeInspectedBehaviour>()->beInspectedObject = std::move(inspector);
}
