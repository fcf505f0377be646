#include "resource/delay/delayed_config.h"

using namespace platform;

namespace {
void SetTag(SceneObject& object, const std::string& tag) {
  object.tag = tag;
  for (const Ref<SceneObject>& child : object.GetChildren()) SetTag(*child, tag);
}
}  // namespace

void DelayedConfig::SetDelayTag(SceneObject& object) {
  const std::string& tag = Instance().TAG_DELAYED;
  if (object.tag != tag) SetTag(object, tag);
}
