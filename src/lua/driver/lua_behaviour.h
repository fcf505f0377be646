#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "platform/scene/component.h"
#include "platform/script/lua_table_ref.h"
#include "platform/types/type.h"

// The base of every component whose behaviour is a script's object: its table hears of its life.
class LuaBehaviour : public platform::Component {
 public:
  static constexpr bool kAlwaysDestroyed = true;

  // Has the scripts make an object of that class, and adds a component of the given type for it. `type` is
  // `LuaBehaviour` or derived from it.
  static platform::Ref<LuaBehaviour> AddLuaBehaviour(platform::SceneObject& go, const platform::Type& type,
                                                     std::string_view luaClassName);

  // Empty until it is bound, and after its end.
  const platform::LuaTableRef& luaTable() const { return table; }
  // Of its object alone, not of the children.
  void SetLayer(std::string_view layerName);

  std::string luaClassName;

 protected:
  // `luaTable:functionName(arguments)`. A missing method is logged at each call.
  template <class... Args> void CallFunction(std::string_view functionName, const Args&... arguments);

 private:
  platform::LuaTableRef table;
};
