#include "engine/core/utilities/extend_tools.h"

using namespace platform;

Ref<SceneObject> ExtendTools::FindChildByName(const SceneObject& parent, std::string_view name) {
  Ref<SceneObject> found = parent.FindChild(name);
  for (int index = 0; !found && index < parent.GetChildCount(); ++index) {
    found = FindChildByName(*parent.GetChild(index), name);
  }
  return found;
}

void ExtendTools::ResetPositionAngles(Transform& transform) {
  transform.SetLocalPosition(Vector3::Zero);
  transform.SetLocalEulerAngles(Vector3::Zero);
}

void ExtendTools::ForgetWithin(const SceneObject& object, Ref<Transform>& target) {
  if (target && target->GetOwner().IsWithin(object)) target = nullptr;
}
