#pragma once

#include <memory>
#include <string>

#include "platform/scene/component.h"

namespace platform {
class LuaState;
}

namespace engine {
// The scripts of a scene that plays without a boot. It owns their Lua state, with all modules and all
// registered types, and runs the first one in its first frame. At the end it calls their function "OnQuit",
// if they have one. Scripts are the built-in texts under "scripts/".
class ScriptRunner final : public platform::Component {
 public:
  ScriptRunner();
  ~ScriptRunner() override;

  // Null until it is created.
  platform::Ref<platform::LuaState> GetState() const;

  std::string script;

 private:
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnQuit() override;
  void OnDestroyed() override;

  std::unique_ptr<platform::LuaState> state;
};
}  // namespace engine
