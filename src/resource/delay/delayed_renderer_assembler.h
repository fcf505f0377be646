#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <vector>

#include "platform/scene/component.h"
#include "resource/delay/delayed_material.h"
#include "resource/delay/frame_countdown.h"

// Gives a renderer its materials once somebody sees it. Until they are there, nobody can.
class DelayedRendererAssembler final : public platform::Component {
 public:
  // Whether a renderer with these tokens must wait for anything.
  static bool HasLateMaterials(std::span<const std::string> tokens);

  // The engine driver calls this in each frame. It costs something only for those that are seen and still
  // wait.
  static void UpdateCheck();
  static size_t CountWaiting();

  // Loads the materials now, as if somebody saw the renderer.
  void Show();

  std::vector<std::string> tokens;  // the renderer's class and its materials

 private:
  void OnCreated() override;
  void OnBecameVisible() override { Show(); }

  // False while it still waits.
  bool Check();

  bool showed = false;
  FrameCountdown countdown;
  std::vector<platform::Ref<DelayedMaterial>> delayedMaterials;  // null for those that needn't be awaited
};
