#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <vector>

#include "platform/render/renderer.h"
#include "resource/delay/delayed_material.h"
#include "resource/delay/frame_countdown.h"

// Gives a renderer its materials once somebody sees it. Until they are there, nobody can.
class DelayedRendererAssembler final : public platform::Component {
 public:
  using Tokens = std::span<const std::string>;

  // Leaves a renderer of the object to such a component. False if it has nothing to wait for. A renderer that
  // is left again, since its object is assembled again, keeps its component.
  static bool TakeOver(platform::SceneObject& object, Tokens tokens);

  // The engine driver calls this in each frame. It costs something only for those that are seen and still
  // wait.
  static void UpdateCheck();
  // How many have been seen, and yet nobody sees them.
  static size_t CountWaiting();

  // Loads the materials now, as if somebody saw the renderer.
  void Show();

  std::vector<std::string> tokens;  // the renderer's class and its materials

 private:
  void OnCreated() override;
  void OnBecameVisible() override { Show(); }

  platform::Ref<platform::Renderer> FindRenderer() const;
  // False while it still waits.
  bool Check();

  bool showed = false;
  FrameCountdown countdown;
  std::vector<platform::Ref<DelayedMaterial>> delayedMaterials;  // null for a slot that stays empty
};
