#pragma once

#include "platform/scene/component.h"

namespace platform {
class LuaState;

// Raises the frame events of a state's scripts, for as long as it is enabled and the state lives.
class ScriptLoop final : public Component {
 public:
  Ref<LuaState> state;

 private:
  void OnFrame() override;
  void OnLateFrame() override;
};
}  // namespace platform
