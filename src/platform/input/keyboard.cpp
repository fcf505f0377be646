#include "platform/input/keyboard.h"

#include "platform/core/singleton.h"
#include "platform/scene/frame.h"

namespace platform {
Keyboard& Keyboard::Instance() { return Singleton<Keyboard>(); }

Keyboard::Keyboard() { Frame::At(FrameStep::Input).Add<&Keyboard::BeginFrame>(this); }

void Keyboard::Press(Key key) {
  next.down[Index(key)] = next.down[Index(key)] || !next.held[Index(key)];
  next.held.set(Index(key));
}

void Keyboard::Release(Key key) {
  next.up[Index(key)] = next.up[Index(key)] || next.held[Index(key)];
  next.held.reset(Index(key));
}

void Keyboard::BeginFrame() {
  now = next;
  now.held |= now.down;
  next.down.reset();
  next.up.reset();
}
}  // namespace platform
