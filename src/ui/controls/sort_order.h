#pragma once

#include "ui/controls/sort_order_base.h"

namespace ui {
template <class Agent> class SortNumbers;
}

// The older kind of `SortOrderedRenderAgent`: numbers all over the interface, which it finds by its name.
class SortOrder final : public SortOrderBase {
 public:
  // All active ones get new numbers late in this frame, or in the next one in which one runs.
  static void RebuildAll();
  // Logs what the canvases of the interface, or without any its renderers, have got.
  static void ShowOrder();

 private:
  friend class ui::SortNumbers<SortOrder>;

  void OnCreated() override;
  void OnLateFrame() override;

  platform::Ref<platform::Canvas> canvas;  // the first in its tree
};
