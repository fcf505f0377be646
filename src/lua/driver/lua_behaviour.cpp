#include "lua/driver/lua_behaviour.h"

#include <fmt/format.h>

#include <utility>

#include "foundation/log/logger_helper.h"
#include "lua/driver/lua_driver.h"
#include "platform/scene/layers.h"
#include "platform/scene/scene_object.h"
#include "platform/types/type_registry.h"

using namespace platform;

// On an active object the first hooks run inside `Add`. The table then hears of them once it is bound.
Ref<LuaBehaviour> LuaBehaviour::AddLuaBehaviour(SceneObject& go, const Type& type,
                                                std::string_view luaClassName) {
  const auto table =
      LuaDriver::Instance()->InvokeFunction<LuaTableRef>("CSCALL_CREATE_LUA_BEHAVIOUR", luaClassName);
  const Type& base = TypeRegistry::Instance().Get(typeid(LuaBehaviour));
  const Ref<LuaBehaviour> added = go.Add(type, base).As<LuaBehaviour>();
  added->luaClassName = luaClassName;
  added->table = table;

  // Each of these calls may disable or destroy the component. One of its life that fails ends nothing else,
  // as when it comes in time: a broken part leaves its panel whole.
  added->CallFunction("__init__", added);
  const auto catchUp = [&](bool LuaBehaviour::*hasMissed, std::string_view hook) {
    if (!added || !(*added.*hasMissed)) return;
    RunLogged([&] { return fmt::format("{}.{}", luaClassName, hook); }, [&] { added->CallFunction(hook); });
  };
  catchUp(&LuaBehaviour::hasMissedAwake, "Awake");
  catchUp(&LuaBehaviour::hasMissedOnEnable, "OnEnable");
  return added;
}

void LuaBehaviour::SetLayer(std::string_view layerName) { GetOwner().SetLayer(Layers::NumberOf(layerName)); }

void LuaBehaviour::OnCreated() {
  hasMissedAwake = !table;
  CallFunction("Awake");
}

void LuaBehaviour::OnEnabled() {
  hasMissedOnEnable = !table;
  CallFunction("OnEnable");
}

void LuaBehaviour::OnDisabled() {
  hasMissedOnEnable = false;
  CallFunction("OnDisable");
}

// The references go even if the script fails.
void LuaBehaviour::OnDestroyed() {
  RunLogged([this] { return Describe(); }, [this] { CallFunction("__destroy__"); });
  for (const auto& [name, function] : functions) function.Release();
  std::exchange(table, {}).Release();
}

LuaFunctionRef LuaBehaviour::GetLuaFunction(std::string_view functionName) {
  if (!table) return {};
  auto known = functions.find(functionName);
  if (known == functions.end())
    known = functions.emplace(functionName, table.GetFunction(functionName)).first;
  if (!known->second) LoggerHelper::Error("{0} function not found in {1}", functionName, luaClassName);
  return known->second;
}
