#pragma once

namespace platform {
// The frame's step for what `SceneObject::CallLater` has noted: the earliest first, equal ones as they were
// asked.
void RunDelayedCalls();
}  // namespace platform
