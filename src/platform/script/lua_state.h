#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/core/event.h"
#include "platform/core/hook.h"
#include "platform/core/object.h"
#include "platform/script/lua_call.h"
#include "platform/script/lua_table_ref.h"

struct lua_State;

namespace platform {
class BoundTypes;

// Where all scripts come from: `require`, `dofile`, `loadfile` and `RunFile`. A path ends in ".lua".
struct ScriptLoader {
  static inline Hook<bool(std::string_view path)> Exists{"ScriptLoader.Exists"};
  static inline Hook<std::string(std::string_view path)> Read{"ScriptLoader.Read"};
};

// The scripts' globals `OnFrame` and `OnLateFrame`. Listeners get the frame's game time in seconds.
struct FrameEvent final : Object, Event<float> {};

// Runs scripts. All that they and the client load is taken as text, never as byte code. Main thread only.
class LuaState final : public Object {
 public:
  // Tells the text of every `print`, just before that goes to the engine log.
  static Event<std::string_view>& Printed();

  // A state with `int64` and Lua's own libraries, less all that reaches files or the process.
  LuaState();
  // To end it from inside a script's call, `Dispose` or `Retire` it.
  ~LuaState() override;

  // "cjson", "cjson.safe", "struct" or "pb". From then on `require` finds it, under `scriptName` if one is
  // given.
  void OpenModule(std::string_view name, std::string_view scriptName = {});
  // The type becomes a global under its script name. An object appears as its nearest bound class.
  void Bind(const Type& type);
  void BindAll();
  // Gives the scripts their frame events. A `ScriptLoop` raises them.
  void Start();

  // These raise `LuaError` if the script is missing or fails, or its result is no `Result`.
  template <class Result = void> Result RunFile(std::string_view name) {
    return LoadFile(name).Call<Result>();
  }
  template <class Result = void> Result RunChunk(std::string_view text, std::string_view name = "chunk") {
    return LuaCall(*this, LuaCall::Chunk{text, "=" + std::string(name)}).Run<Result>();
  }
  // A global function. A missing one gives a log line and the default result.
  template <class Result = void, class... Args>
  Result Call(std::string_view function, const Args&... arguments) {
    return LuaCall(*this, LuaCall::Global{function}).Run<Result>(arguments...);
  }

  bool HasFunction(std::string_view name) const;

  LuaTableRef Globals();
  LuaTableRef LoadedModules();
  LuaTableRef NewTable();
  void CollectGarbage();

  // The state and all references into it are inert at once. Its memory goes when no script runs any more.
  void Dispose();

  // For the files of this folder, and for benchmarks.
  static LuaState& Of(lua_State* lua);
  lua_State* GetStack() const { return lua; }
  BoundTypes& GetBoundTypes() const { return *boundTypes; }

  FrameEvent onFrame;
  FrameEvent onLateFrame;

 private:
  friend class LuaCall;

  LuaFunctionRef LoadFile(std::string_view name);
  lua_State* OpenStack() const;
  void CloseIfIdle();

  lua_State* lua;
  std::unique_ptr<BoundTypes> boundTypes;
  int callDepth = 0;
};
}  // namespace platform
