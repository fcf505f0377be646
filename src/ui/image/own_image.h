#pragma once

#include <string_view>

#include "platform/ui/image.h"

namespace ui {
// The image on the object of a component that does nothing without one: if it is missing, that is switched
// off, and a line tells of it under the name that the component has in logs.
platform::Ref<platform::Image> FindOwnImage(platform::Component& component, std::string_view nameInLog);
// The same for an image on another object, which may be missing, too. The line gives its name.
platform::Ref<platform::Image> FindImageOn(platform::Ref<platform::SceneObject> object,
                                           std::string_view objectName, platform::Component& component,
                                           std::string_view nameInLog);
}  // namespace ui
