#pragma once

#include "platform/scene/component.h"
#include "platform/ui/layout/layout_source.h"

namespace platform {
// The moments of a canvas cycle of which a layout controller can hear.
enum class LayoutPhase { Before, After };

// The base of what places others by the rectangle of its object. Of several on an object only the last that
// began to run counts.
class LayoutController : public Component {
 public:
  // Sets the places and sizes of others along one axis: first the widths of a whole layout, then its heights.
  // It may read and write rectangles, and rebuild and measure what lies inside, but call nothing that runs
  // hooks.
  virtual void LayOut(LayoutAxis axis) = 0;

 protected:
  LayoutController() = default;

  // The next canvas cycle calls `OnLayoutPhase` right before and right after its layouts, if the controller
  // still runs.
  void AwaitLayoutPhases();
  virtual void OnLayoutPhase(LayoutPhase /*phase*/) {}

  // A class that overrides these calls them, too.
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend class Layout;
};
}  // namespace platform
