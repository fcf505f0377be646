#pragma once

#include "loader/screens/dialog.h"

// The dialog of the first seconds, made of a built-in template. `ConfirmBox` later takes its object over.
class DefaultConfirmBox final : public loader::Dialog {
 public:
  // The dialog starts hidden.
  DefaultConfirmBox();

  // The old object stays as it is. A missing skin is logged, and changes nothing.
  void UpdateSkin(platform::Ref<platform::SceneObject> skin);
  // From now on it hears no click. `prefab` stays, for whoever takes it over.
  void Dispose() { Detach(); }
};
