#pragma once

#include "platform/core/engine_log.h"
#include "platform/scene/component.h"

namespace ui {
// Runs what a component has a script do. A failure costs a line that names the component, and nothing else.
template <class Call> void Guard(const platform::Component& component, const Call& call) {
  platform::RunLogged([&] { return component.Describe(); }, call);
}
}  // namespace ui
