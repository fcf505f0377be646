#include "platform/script/native_stack.h"

#include <pthread.h>

#include <algorithm>
#include <lua.hpp>

#include "platform/script/lua_error.h"
#include "platform/script/lua_guard.h"

namespace platform {
namespace {
constexpr int Original = lua_upvalueindex(1);

int CallOriginal(lua_State* lua) {
  CheckNativeStack();
  return lua_tocfunction(lua, Original)(lua);
}

// Lua resumes a coroutine by a function of its interpreter, which only Lua can call.
int Resume(lua_State* lua) {
  CheckNativeStack();
  lua_pushvalue(lua, Original);
  lua_insert(lua, 1);
  lua_call(lua, lua_gettop(lua) - 1, LUA_MULTRET);
  return lua_gettop(lua);
}

int ResumeThread(lua_State* lua) {
  luaL_checktype(lua, 1, LUA_TTHREAD);
  return Resume(lua);
}

int Wrap(lua_State* lua) {
  const int results = lua_tocfunction(lua, Original)(lua);
  lua_pushcclosure(lua, Guarded<Resume>, 1);
  return results;
}

// Every coroutine has a Lua stack of its own, and the others take so much for each call that the thread's
// stack would be full before Lua's.
constexpr struct {
  const char* library;
  const char* function;
  lua_CFunction watched;
} Watched[] = {
    {"string", "gsub", Guarded<CallOriginal>},
    {"_G", "load", Guarded<CallOriginal>},
    {"coroutine", "resume", Guarded<ResumeThread>},
    {"coroutine", "wrap", Guarded<Wrap>},
};

uintptr_t FindLowestForScripts(uintptr_t frame) {
  // What remains is for the client, and for functions that Lua ends in time: `string.format` with a
  // `__tostring` takes 4 MB until then.
  constexpr size_t MostForScripts = 2 << 20;
  pthread_attr_t thread;
  if (pthread_getattr_np(pthread_self(), &thread) != 0) return frame - MostForScripts;
  void* lowest = nullptr;
  size_t size = 0;
  pthread_attr_getstack(&thread, &lowest, &size);
  pthread_attr_destroy(&thread);
  return reinterpret_cast<uintptr_t>(lowest) + size - std::min(size / 4, MostForScripts);
}
}  // namespace

void detail::CheckNativeStackAt(uintptr_t frame) {
  if (lowestForScripts == UINTPTR_MAX) lowestForScripts = FindLowestForScripts(frame);
  if (frame < lowestForScripts) throw LuaError("stack overflow");
}

void WatchNativeStack(lua_State* lua) {
  for (const auto& [library, function, watched] : Watched) {
    lua_getglobal(lua, library);
    lua_getfield(lua, -1, function);
    lua_pushcclosure(lua, watched, 1);
    lua_setfield(lua, -2, function);
    lua_pop(lua, 1);
  }
}
}  // namespace platform
