#pragma once

#include <string>

#include "foundation/text/a10001.h"
#include "platform/scene/scene_object.h"

// The screen that shows the player how far his packs are. It stays hidden until somebody shows it.
class WaitingLoadResourceUIManager final : public platform::Object {
 public:
  struct Texts : foundation::Names<Texts> {
    const std::string WaitingLoadResourceUIPath = Text(157);
    const std::string Progress = Text(158);  // the child that shows the progress
  };

  void LoadUI();
  void ShowUI() const;
  void HideUI() const;

 private:
  void OnLoaded(platform::Ref<platform::SceneObject> screen);

  platform::Ref<platform::SceneObject> uiGo;
};
