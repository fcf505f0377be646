#pragma once

#include <memory>
#include <string_view>

#include "platform/core/hook.h"
#include "platform/scene/component.h"
#include "platform/script/lua_state.h"

// Owns the one Lua state of the client, and is the one door through which the client calls its scripts. It is
// there as soon as it is added, and has then run the main script.
class LuaDriver final : public platform::Component {
 public:
  // What it needs of the rooms above. Start-up sets all of them.
  static inline platform::Hook<void(platform::LuaState& state)> BindClasses{"LuaDriver.BindClasses"};
  static inline platform::Hook<void()> OnPaused{"LuaDriver.OnPaused"};  // frees what waits for its next use
  static inline platform::Hook<void()> OnQuitting{"LuaDriver.OnQuitting"};
  static inline platform::Hook<void()> OnGone{"LuaDriver.OnGone"};
  static inline platform::Hook<void(platform::SceneObject& owner)> SwitchLuaConsole{
      "LuaDriver.SwitchConsole"};

  // Null before it is created and once its state is disposed.
  static platform::Ref<LuaDriver> Instance();

  // A global function. A missing one gives a log line. These raise `LuaError` when the script fails.
  template <class... Args> void CallFunction(std::string_view function, const Args&... arguments) {
    GetState().Call(function, arguments...);
  }
  // The same with its first result. A missing one gives an error line and the default result.
  template <class Result, class... Args>
  Result InvokeFunction(std::string_view function, const Args&... arguments) {
    return HasFunction(function) ? GetState().Call<Result>(function, arguments...) : Result();
  }

  void DoString(std::string_view chunk);
  template <class Result> Result DoString(std::string_view chunk) {
    return GetState().RunChunk<Result>(chunk, "LuaDriver");
  }
  template <class Result> Result DoFile(std::string_view name) { return GetState().RunFile<Result>(name); }

  // Raises once it is disposed.
  platform::LuaState& GetState() const;
  void LuaGC() { GetState().CollectGarbage(); }
  void SwitchConsole();
  // Disposes the state. From then on nobody calls scripts.
  void Destroy();

 private:
  bool HasFunction(std::string_view function) const;

  std::unique_ptr<platform::LuaState> state;
};
