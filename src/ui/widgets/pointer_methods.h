#pragma once

#include <string>

#include "foundation/text/a10001.h"

namespace ui {
// The methods by which the tables of widgets hear of pointers.
struct PointerMethods : foundation::Names<PointerMethods> {
  const std::string pressed = Text(20128);
  const std::string released = Text(20129);
  const std::string clicked = Text(20130);
  const std::string dragged = Text(20124);
  const std::string dragBegan = Text(20125);
  const std::string dragEnded = Text(20126);
};
}  // namespace ui
