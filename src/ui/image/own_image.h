#pragma once

#include <string_view>

#include "platform/ui/image.h"

namespace ui {
// The image on the object of a component that does nothing without one: if it is missing, that is switched
// off, and a line tells of it under the name that the component has in logs.
platform::Ref<platform::Image> FindOwnImage(platform::Component& component, std::string_view nameInLog);
}  // namespace ui
