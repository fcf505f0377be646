#include "platform/input/keyboard.h"

#include "platform/core/singleton.h"
#include "platform/scene/frame.h"

namespace platform {
Keyboard& Keyboard::Instance() { return Singleton<Keyboard>(); }

Keyboard::Keyboard() { Frame::At(FrameStep::Input).Add<&Keyboard::BeginFrame>(this); }
}  // namespace platform
