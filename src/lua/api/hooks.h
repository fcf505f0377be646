#pragma once

#include "platform/core/hook.h"

// What scripts reach of start-up, which sets these hooks.
namespace lua_api {
inline platform::Hook<void()> PreloadNeededResourcesEx{"Main.PreloadNeededResourcesEx"};
// Whether the start-up video plays.
inline platform::Hook<bool()> IsPlayingVideo{"LoaderDriver.pvPlaying"};
}  // namespace lua_api
