/*
 * Starts and ends the Lua state as part of a scene component's life. Creation installs the file
 * loader, builds and fills the state and runs the main script; pause and quit are passed on to
 * global script functions. Destroy may be called early, and runs again when the component ends.
 * Script calls through the driver check the state first, as it may be gone.
 */
#include "lua/driver/lua_driver.h"

#include <utility>

#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "lua/driver/forwarded_events.h"
#include "lua/driver/game_lua_file_loader.h"
#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"
#include "platform/script/script_loop.h"

using namespace platform;

namespace {
struct ScriptNames : foundation::Names<ScriptNames> {
  const std::string MainScript = Text(20100);
  const std::string ChunkOfDoString = Text(20108);
  const std::string cjson = Text(20110);
  const std::string cjson_safe = Text(20111);

  // Global functions.
  const std::string CSCALL_ON_APPLICATION_QUIT = Text(20101);
  const std::string CSCALL_ON_APPLICATION_PAUSE = Text(20102);
};

const ScriptNames& Named() { return ScriptNames::Instance(); }
}  // namespace

LuaDriver::LuaDriver() = default;
LuaDriver::~LuaDriver() = default;

Ref<LuaDriver> LuaDriver::Instance() { return Singleton<Ref<LuaDriver>>(); }

// A main script that fails ends this, so it comes last.
void LuaDriver::OnCreated() {
  // Published first, so that whatever runs in the steps below, the main script included, can
  // already reach the driver through Instance().
  Singleton<Ref<LuaDriver>>() = this;
  if (SystemConfig::Instance().isShowGMGUI) SwitchConsole();
  InstallLoader();
  state = std::make_unique<LuaState>();
  OpenModules();
  BindClasses(*state);
  state->Start();
  loop = GetOwner().Add<ScriptLoop>();
  loop->state = *state;
  // Listeners are in place before the main script, so events raised while it runs already reach
  // the scripts.
  lua_driver::ForwardEvents(*state);
  state->RunFile(Named().MainScript);
}

void LuaDriver::InstallLoader() {
  loader = std::make_unique<GameLuaFileLoader>();
  ScriptLoader::Exists.Set(Delegate<bool(std::string_view)>::Of<&GameLuaFileLoader::Exists>(loader.get()));
  ScriptLoader::Read.Set(
      Delegate<std::string(std::string_view)>::Of<&GameLuaFileLoader::ReadAllBytes>(loader.get()));
}

void LuaDriver::OpenModules() {
  state->OpenModule("pb");
  state->OpenModule("struct");
  state->OpenModule("cjson", Named().cjson);
  state->OpenModule("cjson.safe", Named().cjson_safe);
}

void LuaDriver::DoString(std::string_view chunk) { GetState().RunChunk(chunk, Named().ChunkOfDoString); }

LuaState& LuaDriver::GetState() const {
  if (!state) throw Error("the scripts have ended");
  return *state;
}

// False without a log line once the state is disposed, and with an error line for a missing
// function. InvokeFunction then gives the default result in both cases.
bool LuaDriver::HasFunction(std::string_view function) const {
  if (!state) return false;
  const bool hasFunction = state->HasFunction(function);
  if (!hasFunction) EngineLog::Error(fmt::format("function {} is not exsit", function));
  return hasFunction;
}

void LuaDriver::OnPause(bool paused) {
  // Runs when a pause begins, not when it ends.
  if (paused) OnPaused();
  CallFunction(Named().CSCALL_ON_APPLICATION_PAUSE);
}

void LuaDriver::OnQuit() {
  CallFunction(Named().CSCALL_ON_APPLICATION_QUIT);
  OnQuitting();
}

void LuaDriver::OnDestroyed() {
  // Comes before OnGone, so handlers of that hook already find Instance() null.
  Destroy();
  OnGone();
}

void LuaDriver::Destroy() {
  // Cleared before the rest is taken down, so that TellScripts finds no driver from here on.
  Singleton<Ref<LuaDriver>>() = nullptr;
  // The qualifier is needed, because the member Destroy hides the platform's function of that
  // name.
  platform::Destroy(std::exchange(loop, nullptr));
  // The state is handed over rather than reset here, since the caller may be a script running in
  // it.
  Retire(std::move(state));
}
