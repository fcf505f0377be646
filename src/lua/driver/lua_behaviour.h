#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/scene/component.h"
#include "platform/script/lua_table_ref.h"
#include "platform/types/type.h"

// The base of every component whose behaviour is a script's object. That object's table hears of its life:
// "__init__" with the component, "Awake", "OnEnable", "Start", "OnDisable" and "__destroy__". A component
// that is not made by `AddLuaBehaviour` has no table, and does nothing.
//
// A derived class that overrides one of these hooks also calls the base's. These leave calls out on purpose,
// since the scripts' objects are made for that: `LuaUIDial` and `LuaUIFloatText` never hear "Awake",
// `LuaUIRollerItem` neither "OnEnable" nor "OnDisable", and `LuaUILayoutElement` only "__init__" and "Awake".
class LuaBehaviour : public platform::Component {
 public:
  static constexpr bool kAlwaysDestroyed = true;  // whoever heard "__init__" hears "__destroy__"

  // Has the scripts make an object of that class, and adds a component of the given type for it. `type` is
  // `LuaBehaviour` or derived from it.
  static platform::Ref<LuaBehaviour> AddLuaBehaviour(platform::SceneObject& go, const platform::Type& type,
                                                     std::string_view luaClassName);

  // Empty until it is bound, which is after `OnCreated` on an active object, and after its end.
  const platform::LuaTableRef& luaTable() const { return table; }
  // Sets the layer of the object alone, not of its children. Raises for an unknown name.
  void SetLayer(std::string_view layerName);

  std::string luaClassName;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnFirstFrame() override { CallFunction("Start"); }
  void OnDisabled() override;
  void OnDestroyed() override;

  // `luaTable:functionName(arguments)`. A missing method is logged at each call.
  template <class... Args> void CallFunction(std::string_view functionName, const Args&... arguments) {
    GetLuaFunction(functionName).Call(table, arguments...);
  }

 private:
  // Looks each name up once. The function is inert if it is missing, and before and after the table's life.
  platform::LuaFunctionRef GetLuaFunction(std::string_view functionName);

  platform::LuaTableRef table;
  std::map<std::string, platform::LuaFunctionRef, std::less<>> functions;
  // What the table has yet to hear, because the component was without it then.
  bool hasMissedAwake = false;
  bool hasMissedOnEnable = false;
};
