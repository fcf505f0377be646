#pragma once

#include <memory>
#include <string_view>

#include "platform/core/hook.h"
#include "platform/scene/component.h"
#include "platform/script/lua_state.h"

class GameLuaFileLoader;

namespace platform {
class ScriptLoop;
}

// Owns the one Lua state of the client, and is the one door through which the client calls its scripts. It
// works as soon as it is added, and has then run the main script: an error in that is logged with its place.
class LuaDriver final : public platform::Component {
 public:
  // Start-up sets these hooks. Scripts also run without the silent ones.
  template <class Signature> using Hook = platform::Hook<Signature>;
  static constexpr auto Silent = platform::WhenUnset::StaySilent;
  static inline Hook<void(platform::LuaState& state)> BindClasses{"LuaDriver.BindClasses", Silent};
  static inline Hook<void()> OnPaused{"LuaDriver.OnPaused", Silent};  // frees what waits for its next use
  static inline Hook<void()> OnQuitting{"LuaDriver.OnQuitting", Silent};
  static inline Hook<void()> OnGone{"LuaDriver.OnGone", Silent};
  static inline Hook<void(platform::SceneObject& owner)> SwitchLuaConsole{"LuaDriver.SwitchConsole"};

  LuaDriver();
  ~LuaDriver() override;

  // Null before it is created and once its state is disposed.
  static platform::Ref<LuaDriver> Instance();

  // Calls a global function. A missing one gives a log line. Like `InvokeFunction` this raises `LuaError`
  // when the script fails, and does nothing once the state is disposed.
  template <class... Args> void CallFunction(std::string_view function, const Args&... arguments) {
    if (state) state->Call(function, arguments...);
  }
  // Calls a global function and gives its first result. A missing function gives an error line and the
  // default result.
  template <class Result, class... Args>
  Result InvokeFunction(std::string_view function, const Args&... arguments) {
    return HasFunction(function) ? state->Call<Result>(function, arguments...) : Result();
  }

  void DoString(std::string_view chunk);
  template <class Result> Result DoString(std::string_view chunk) {
    return GetState().RunChunk<Result>(chunk, "LuaDriver");
  }
  template <class Result> Result DoFile(std::string_view name) { return GetState().RunFile<Result>(name); }

  // Raises once the state is disposed.
  platform::LuaState& GetState() const;
  void LuaGC() { GetState().CollectGarbage(); }
  void SwitchConsole() { SwitchLuaConsole(GetOwner()); }
  // Disposes the state, also from inside a script. From then on nobody calls scripts.
  void Destroy();

 private:
  void OnCreated() override;
  void OnPause(bool paused) override;
  void OnQuit() override;
  void OnDestroyed() override;

  void InstallLoader();
  void OpenModules();
  bool HasFunction(std::string_view function) const;

  std::unique_ptr<GameLuaFileLoader> loader;
  std::unique_ptr<platform::LuaState> state;
  platform::Ref<platform::ScriptLoop> loop;
};
