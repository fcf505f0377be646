#include "resource/delay/delayed_config.h"

#include "resource/delay/delayed_mark.h"

using namespace platform;

namespace {
void Mark(SceneObject& object, const std::string& tag) {
  if (object.tag.empty()) {
    object.tag = tag;
  } else if (!DelayedConfig::IsDelayed(object)) {
    object.Add<DelayedMark>();
  }
  for (const Ref<SceneObject>& child : object.GetChildren()) Mark(*child, tag);
}
}  // namespace

void DelayedConfig::SetDelayTag(SceneObject& object) {
  if (!IsDelayed(object)) Mark(object, Instance().TAG_DELAYED);
}

bool DelayedConfig::IsDelayed(const SceneObject& object) {
  return object.tag == Instance().TAG_DELAYED || (!object.tag.empty() && object.Get<DelayedMark>());
}
