#pragma once

#include <string>

#include "foundation/text/a10001.h"

namespace ui {
// The methods by which the tables of entries hear of their data, and of the widget that they belong to.
struct EntryMethods : foundation::Names<EntryMethods> {
  const std::string refresh = Text(20134);
  const std::string belongList = Text(20135);
};
}  // namespace ui
