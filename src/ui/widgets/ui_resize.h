#pragma once

#include "platform/core/singleton.h"
#include "platform/render/camera.h"
#include "platform/ui/ui_rect.h"

// Fits the UI and the orthographic camera of its own object, which shows that, to the screen: all of a panel
// of 1280 x 720 is seen, and beside or above it whatever else the screen has room for.
class UIResize final : public platform::Component {
 public:
  static constexpr float RATE = 16.0f / 9;  // the shape of a panel

  struct State {
    float scale = 1;  // pixels of the screen for each unit of the UI
  };
  static State& Shared() { return platform::Singleton<State>(); }

  platform::Ref<platform::UiRect> uiRoot;

 private:
  void OnCreated() override;
  void OnFrame() override;

  platform::Ref<platform::Camera> camera;
};
