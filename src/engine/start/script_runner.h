#pragma once

#include <memory>
#include <string>

#include "platform/scene/component.h"

namespace platform {
class LuaState;
}

namespace engine {
// Owns the Lua state, with all modules and all registered types, and runs the first script in its first
// frame. Scripts are the built-in texts under "scripts/".
class ScriptRunner final : public platform::Component {
 public:
  ScriptRunner();
  ~ScriptRunner() override;

  platform::LuaState& GetState() const { return *state; }

  std::string script;

 private:
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDestroyed() override;

  const std::unique_ptr<platform::LuaState> state;
};
}  // namespace engine
