#pragma once

#include <cstdint>

#include "platform/scene/component.h"

namespace ui {
// One go of a widget at making its entries. It calls scripts, and any of these may begin another one, which
// replaces it, or destroy the widget. So it asks after each such call whether it still counts:
//   const ItemRun run = runs.Begin(*this);
//   AddItem(false);
//   if (!run) return;
class ItemRun {
 public:
  explicit operator bool() const { return widget && *latest == number; }

 private:
  friend class ItemRuns;
  ItemRun(const platform::Component& widget, const uint32_t& latest)
      : widget(widget), latest(&latest), number(latest) {}

  platform::Ref<const platform::Component> widget;
  const uint32_t* latest;  // lies in the widget
  uint32_t number;
};

class ItemRuns {
 public:
  ItemRun Begin(const platform::Component& widget) {
    ++latest;
    return Present(widget);
  }
  // For who belongs to whatever run there is.
  ItemRun Present(const platform::Component& widget) const { return {widget, latest}; }

 private:
  uint32_t latest = 0;
};
}  // namespace ui
