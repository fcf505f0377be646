#include "loader/screens/skins.h"

#include "platform/scene/built_in.h"

namespace loader {
using namespace platform;

Ref<SceneObject> MakeScreen(std::string_view templateName) {
  const Ref<SceneObject> source = BuiltIn::Template(templateName);
  if (!source) throw Error("the built-in template \"{}\" is missing", templateName);
  const Ref<SceneObject> screen = SceneObject::Copy(*source);
  screen->Persist();
  return screen;
}

void MoveToX(Transform& part, float x) {
  const Vector3 position = part.GetLocalPosition();
  part.SetLocalPosition({x, position.y, position.z});
}
}  // namespace loader
