#pragma once

#include <cstdint>

#include "platform/core/singleton.h"
#include "platform/scene/component.h"

namespace platform {
class Canvas;
}

namespace ui {
template <class Agent> class SortNumbers;
}

// Marks a panel, or a model or an effect in one, as something to be drawn in the order of the tree: over what
// stands before it, and under what comes after. It draws its canvas, the first in its tree, or without one
// all renderers there at its number. The first agent of all names the root of the interface: below that lie
// layers, and in these the panels.
class SortOrderedRenderAgent final : public platform::Component {
 public:
  static constexpr int kLateOrder = 80;

  // For all agents.
  struct Switches {
    bool refreshByPanels = true;  // else over the whole root, hidden panels included
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // To be called whenever something new is shown: all get new numbers, late in this frame, or in the next one
  // in which an agent runs. A panel that is not active, or scaled to a width of 0, uses none.
  static void ReorderAll();
  // The next renumbering reaches inactive renderers, too. This alone asks for none.
  static void ForceReorderAll();

  int32_t order = 0;  // its number

 private:
  friend class ui::SortNumbers<SortOrderedRenderAgent>;

  void OnCreated() override;
  void OnLateFrame() override;

  platform::Ref<platform::Canvas> canvas;
};
