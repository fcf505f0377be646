#include "ui/controls/pieces/k_component_util.h"

#include <fmt/format.h>

#include "platform/ui/canvas.h"

using namespace platform;

std::string_view KComponentUtil::GetAudioSettingName(std::string_view name) {
  return name.find(ITEM_NAME_PREFIX) == name.npos ? name : ITEM_NAME;
}

std::string KComponentUtil::GetAudioSettingPath(const SceneObject& go) {
  std::string path(GetAudioSettingName(go.GetName()));
  for (Ref<SceneObject> above = go.GetParent(); above; above = above->GetParent()) {
    path = fmt::format("{}/{}", GetAudioSettingName(above->GetName()), path);
    if (above->Get<Canvas>()) return path;
  }
  throw Error("\"{}\" lies under no canvas", go.GetName());
}
