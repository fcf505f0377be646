#include "platform/script/lua_state.h"

#include <algorithm>
#include <lua.hpp>
#include <utility>

#include "platform/core/singleton.h"
#include "platform/script/bound_types.h"
#include "platform/script/int64.h"
#include "platform/script/lua_guard.h"
#include "platform/script/modules.h"
#include "platform/script/native_stack.h"
#include "platform/script/object_box.h"
#include "platform/script/registry_slot.h"
#include "platform/types/type_registry.h"

extern "C" int luaopen_cjson(lua_State* lua);
extern "C" int luaopen_cjson_safe(lua_State* lua);

namespace platform {
namespace {
// Takes away what would pass the client by on the way to files, code and the process, and finalisers, which
// would run in the middle of any conversion. It is no sandbox: `debug` stays, and a literal like 1LL brings
// `ffi` back. It gives the two helpers.
constexpr std::string_view Prelude = R"(
  local write, loadScript = ...
  local load, tostring, select, concat, error = load, tostring, select, table.concat, error

  io, newproxy, package.loaded.io, package.preload.ffi, package.loadlib, package.searchpath = nil
  os.execute, os.exit, os.remove, os.rename, os.setlocale, os.tmpname = nil

  function _G.print(...)
    local texts = {...}
    for i = 1, select('#', ...) do texts[i] = tostring(texts[i]) end
    write(concat(texts, '\t'))
  end

  function _G.load(chunk, name, _, environment) return load(chunk, name, 't', environment) end
  _G.loadstring = _G.load
  _G.loadfile = loadScript
  function _G.dofile(name)
    local script, problem = loadScript(name)
    return (script or error(problem, 2))()
  end

  package.loaders = {package.loaders[1], function(module)
    local script, problem, isMissing = loadScript((module:gsub('%.lua$', ''):gsub('%.', '/')))
    return script or error(problem, isMissing and 3 or 0)  -- level 3 is the caller of `require`
  end}
  package.searchers = package.loaders

  return {function(table, key) return table[key] end, function(table, key, value) table[key] = value end}
)";

constexpr std::pair<std::string_view, lua_CFunction> Modules[] = {
    {"cjson", luaopen_cjson},
    {"cjson.safe", luaopen_cjson_safe},
    {"struct", OpenStructModule},
    {"pb", OpenPbModule},
};

std::string PathOf(std::string_view script) {
  return fmt::format("{}{}", script, script.ends_with(".lua") ? "" : ".lua");
}

std::string NoScript(std::string_view path) { return fmt::format("there is no script \"{}\"", path); }

// Gives the compiled script; or nil, the problem and whether the script is missing.
int LoadScript(lua_State* lua) {
  const std::string path = PathOf(luaL_checkstring(lua, 1));
  const bool isMissing = !ScriptLoader::Exists(path);
  if (isMissing) {
    lua_stack::PushText(lua, NoScript(path));
  } else {
    const std::string text = ScriptLoader::Read(path);
    if (luaL_loadbufferx(lua, text.data(), text.size(), ("@" + path).c_str(), "t") == LUA_OK) return 1;
  }
  lua_pushnil(lua);
  lua_insert(lua, -2);
  lua_pushboolean(lua, isMissing);
  return 3;
}

int WritePrinted(lua_State* lua) {
  const std::string_view text = lua_stack::ReadText(lua, 1).value();
  LuaState::Printed().Raise(text);
  EngineLog::Info(text);
  return 0;
}

int AddTraceback(lua_State* lua) {
  const std::string_view text = lua_stack::ReadText(lua, 1).value_or("");
  if (text.find(LuaError::TracebackHead) != text.npos) return 1;  // that of an inner call, which tells more
  if (!lua_isstring(lua, 1) && !(luaL_callmeta(lua, 1, "__tostring") && lua_isstring(lua, -1))) {
    lua_pushfstring(lua, "a script raised a %s", luaL_typename(lua, 1));
  }
  luaL_traceback(lua, lua, "", 1);
  lua_concat(lua, 2);
  return 1;
}

// Takes the top of the stack.
template <class Reference> Reference Take(lua_State* lua) {
  const Reference reference(lua, -1);
  lua_pop(lua, 1);
  return reference;
}

LuaFunctionRef Hold(lua_State* lua, lua_CFunction function) {
  lua_pushcfunction(lua, function);
  return Take<LuaFunctionRef>(lua);
}

struct PrintEvent : Event<std::string_view> {};
}  // namespace

Event<std::string_view>& LuaState::Printed() { return Singleton<PrintEvent>(); }

LuaState::LuaState() : lua(luaL_newstate()) {
  if (!lua) throw Error("no memory for a Lua state");
  for (int slot = StateSlot; slot <= LastSlot; ++slot) {
    lua_pushlightuserdata(lua, this);  // the others only hold their places for now
    lua_rawseti(lua, LUA_REGISTRYINDEX, slot);
  }
  lua_pushcfunction(lua, AddTraceback);
  lua_rawseti(lua, LUA_REGISTRYINDEX, TracebackSlot);
  luaL_openlibs(lua);
  WatchNativeStack(lua);
  OpenInt64(lua);
  PrepareObjectBoxes(lua);
  boundTypes = std::make_unique<BoundTypes>(*this);

  const LuaFunctionRef write = Hold(lua, Guarded<WritePrinted>);
  const LuaFunctionRef loadScript = Hold(lua, Guarded<LoadScript>);
  const auto helpers =
      LuaCall(*this, LuaCall::Chunk{Prelude, OwnChunk}).Run<std::vector<LuaFunctionRef>>(write, loadScript);
  for (const int slot : {GetSlot, SetSlot}) {
    helpers[slot - GetSlot].Push(lua);
    lua_rawseti(lua, LUA_REGISTRYINDEX, slot);
  }
}

LuaState::~LuaState() {
  assert(callDepth == 0);
  Dispose();
}

void LuaState::OpenModule(std::string_view name, std::string_view scriptName) {
  const auto module = std::ranges::find(Modules, name, [](const auto& row) { return row.first; });
  if (module == std::end(Modules)) throw Error("there is no script module \"{}\"", name);
  LoadedModules().Set(scriptName.empty() ? name : scriptName,
                      Hold(OpenStack(), module->second).Call<LuaTableRef>());
}

void LuaState::Bind(const Type& type) {
  OpenStack();
  boundTypes->Bind(type);
}

void LuaState::BindAll() {
  for (const auto& type : TypeRegistry::Instance().All()) Bind(*type);
}

void LuaState::Start() {
  Bind(TypeRegistry::Instance().Get(typeid(FrameEvent)));
  Globals().Set("OnFrame", onFrame);
  Globals().Set("OnLateFrame", onLateFrame);
}

bool LuaState::HasFunction(std::string_view name) const {
  if (!IsAlive()) return false;
  lua_stack::PushText(lua, name);
  lua_rawget(lua, LUA_GLOBALSINDEX);
  const bool isFunction = lua_isfunction(lua, -1);
  lua_pop(lua, 1);
  return isFunction;
}

LuaTableRef LuaState::Globals() { return IsAlive() ? LuaTableRef(lua, LUA_GLOBALSINDEX) : LuaTableRef(); }

LuaTableRef LuaState::LoadedModules() {
  if (!IsAlive()) return {};
  lua_getfield(lua, LUA_REGISTRYINDEX, "_LOADED");
  return Take<LuaTableRef>(lua);
}

LuaTableRef LuaState::NewTable() {
  if (!IsAlive()) return {};
  lua_newtable(lua);
  return Take<LuaTableRef>(lua);
}

void LuaState::CollectGarbage() {
  if (IsAlive()) lua_gc(lua, LUA_GCCOLLECT, 0);
}

void LuaState::Dispose() {
  SetAlive(false);
  CloseIfIdle();
}

LuaState& LuaState::Of(lua_State* lua) {
  lua_rawgeti(lua, LUA_REGISTRYINDEX, StateSlot);
  auto* state = static_cast<LuaState*>(lua_touserdata(lua, -1));
  lua_pop(lua, 1);
  return *state;
}

LuaFunctionRef LuaState::LoadFile(std::string_view name) {
  if (!IsAlive()) return {};
  const std::string path = PathOf(name);
  if (!ScriptLoader::Exists(path)) throw LuaError(NoScript(path));
  return LuaCall(*this, LuaCall::Chunk{ScriptLoader::Read(path), "@" + path}).GetCallee();
}

lua_State* LuaState::OpenStack() const {
  if (!IsAlive()) throw Error("the Lua state is disposed");
  return lua;
}

void LuaState::CloseIfIdle() {
  if (callDepth == 0 && lua) lua_close(std::exchange(lua, nullptr));
}
}  // namespace platform
