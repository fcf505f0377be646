#pragma once

#include "foundation/system/installed.h"
#include "loader/screens/dialog.h"

// The one dialog of the loader, which stays at hand while the game runs.
class ConfirmBox final : public foundation::Installed<ConfirmBox, loader::Dialog> {
 public:
  // Hides the object, which outlives the scene from now on.
  explicit ConfirmBox(platform::Ref<platform::SceneObject> dialog);

  platform::Ref<platform::SceneObject> GetGoConfirm() const { return confirm.object; }
  void SetGoConfirm(platform::Ref<platform::SceneObject> object) { confirm.object = object; }

  // Destroys the old object, and leaves the new one hidden. A missing skin is logged, and changes nothing.
  void UpdateSkin(platform::Ref<platform::SceneObject> skin);
  // Destroys its object. This is final: it takes no new skin.
  void Dispose();

 private:
  bool isDisposed = false;
};
