#pragma once

#include "platform/core/hook.h"

// What scripts reach of start-up, which sets this hook.
namespace lua_api {
inline platform::Hook<void()> PreloadNeededResourcesEx{"Main.PreloadNeededResourcesEx"};
}  // namespace lua_api
