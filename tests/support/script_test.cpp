/*
 * Lets a test write Lua scripts as loose files and run them under a `LuaDriver`. The driver's
 * binding hook adds the client's classes and then the recording functions, which the main script
 * can use at once. Calls pile up as text in a Lua table until `TakeCalls` fetches them through the
 * driver.
 */
#include "support/script_test.h"

#include "foundation/system/system_config.h"
#include "lua/api/bound_classes.h"
#include "platform/files/files.h"
#include "platform/scene/scene_object.h"
#include "support/data_path.h"

namespace test {
namespace {
using namespace platform;

// `select('#', ...)` counts nil arguments too, so `Record('f', nil, 1)` gives "f(nil, 1)". The
// methods of a `Recorder` drop their first argument, so scripts must call them with a colon.
constexpr std::string_view Recording = R"(
  local calls = {}

  function Record(name, ...)
    local arguments = {...}
    for i = 1, select('#', ...) do arguments[i] = tostring(arguments[i]) end
    calls[#calls + 1] = name .. '(' .. table.concat(arguments, ', ') .. ')'
  end

  function TakeCalls()
    local taken = calls
    calls = {}
    return taken
  end

  function Hear(...)
    for _, name in ipairs({...}) do
      _G[name] = function(...) Record(name, ...) end
    end
  end

  function Recorder(name, ...)
    local object = {}
    for _, method in ipairs({...}) do
      object[method] = function(_, ...) Record(name .. ':' .. method, ...) end
    end
    return object
  end

  Hear('CSCALL_ON_APPLICATION_QUIT')  -- every world ends with it
)";

void Bind(LuaState& scripts) {
  lua_api::BindClasses(scripts);
  scripts.RunChunk(Recording, "recording");
}

void UseOwnScripts() {
  SystemConfig::Instance().IsUseFileSystem = false;
  SystemConfig::Instance().RuntimeResourcePath = DataPath("");
}
}  // namespace

ScriptTest::ScriptTest() { UseOwnScripts(); }

void ScriptTest::OnRestarted() {
  GameTest::OnRestarted();
  UseOwnScripts();
}

void ScriptTest::WriteScript(std::string_view name, std::string_view text) {
  const std::string path = DataPath(fmt::format("data/lua/{}.lua", name));
  // A name such as "lib/class" has a folder in it, so all before the last slash is created first.
  Files::MakeFolders(path.substr(0, path.rfind('/')));
  Files::Write(path, text);
}

void ScriptTest::RunMain(std::string_view text) {
  WriteScript("Main", text);
  // Set before the driver is added, so that the hook is in place when the driver binds.
  LuaDriver::BindClasses.Set<&Bind>();
  // Put back at the end, for fixtures that keep their resources elsewhere. `IsUseFileSystem` stays
  // false.
  const std::string folder = SystemConfig::Instance().RuntimeResourcePath;
  UseOwnScripts();
  SceneObject::Create("scripts")->Add<LuaDriver>();
  SystemConfig::Instance().RuntimeResourcePath = folder;
}

std::vector<std::string> ScriptTest::TakeCalls() {
  // Runs the Lua function of that name, so a driver must be there: `RunMain` comes first.
  return LuaDriver::Instance()->InvokeFunction<std::vector<std::string>>("TakeCalls");
}
}  // namespace test
