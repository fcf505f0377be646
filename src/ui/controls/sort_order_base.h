#pragma once

#include <cstdint>
#include <vector>

#include "platform/scene/component.h"

namespace platform {
class Canvas;
class Renderer;
}  // namespace platform

// Gives the canvas of its object a fixed draw order or, without one, the renderers of its tree. It knows
// those that were there when it was created.
class SortOrderBase : public platform::Component {
 public:
  static constexpr int kLateOrder = 80;

  // Applies once more the order that was applied last, whatever `order` says by now.
  void SetOrderInEditor();

  int32_t order = 0;  // a change is applied late in the frame

 protected:
  void OnCreated() override;
  void OnLateFrame() override;

 private:
  int32_t appliedOrder = -1;
  platform::Ref<platform::Canvas> canvas;
  std::vector<platform::Ref<platform::Renderer>> renderers;
};
