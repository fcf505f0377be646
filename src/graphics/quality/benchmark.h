#pragma once

#include <cstdint>

#include "platform/core/delegate.h"
#include "platform/render/camera.h"
#include "platform/render/mesh_renderer.h"

// Measures a new device: it puts a surface under hundreds of lights, counts the frames of a second, and
// stores the quality level that follows from them.
class Benchmark final : public platform::Component {
 public:
  // Called when the measurement is over, whatever has become of the level.
  static platform::Action<>& OnEnd();

  platform::Ref<platform::Camera> camera;
  platform::Ref<platform::MeshRenderer> renderer;  // of the surface
  platform::Ref<platform::Shader> shader;          // which that gets

 private:
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnPause(bool /*paused*/) override { wasPaused = true; }
  void OnDisabled() override;

  void HangUpLights() const;
  platform::Routine<> Measure();

  int32_t pixelLightCount = 0;  // before it began
  bool wasPaused = false;       // while it counted, so that frames are missing
};
