#include "engine/start/script_runner.h"

#include "platform/scene/built_in.h"
#include "platform/script/lua_state.h"
#include "platform/script/script_loop.h"

namespace engine {
namespace {
using namespace platform;

std::optional<std::string> FindScript(std::string_view path) {
  return BuiltIn::Text(fmt::format("scripts/{}", path.substr(0, path.rfind(".lua"))));
}

bool ScriptExists(std::string_view path) { return FindScript(path).has_value(); }
std::string ReadScript(std::string_view path) { return FindScript(path).value(); }
}  // namespace

ScriptRunner::ScriptRunner() = default;
ScriptRunner::~ScriptRunner() = default;

Ref<LuaState> ScriptRunner::GetState() const { return state.get(); }

void ScriptRunner::OnCreated() {
  state = std::make_unique<LuaState>();
  ScriptLoader::Exists.Set<&ScriptExists>();
  ScriptLoader::Read.Set<&ReadScript>();
  for (const char* module : {"pb", "struct", "cjson", "cjson.safe"}) state->OpenModule(module);
  state->BindAll();
  state->Start();
  GetOwner().Add<ScriptLoop>()->state = *state;
}

void ScriptRunner::OnFirstFrame() { state->RunFile(script); }

void ScriptRunner::OnQuit() { state->Globals().GetFunction("OnQuit").Call(); }

void ScriptRunner::OnDestroyed() { state->Dispose(); }
}  // namespace engine
