#pragma once

#include <map>
#include <string>

#include "lua/driver/lua_behaviour.h"

// The base of the widgets that scripts hang on the parts of a panel. A script asks for one by its name in
// `LuaUISetting`, and the object that it gets hears what the player does there.
class LuaUIComponent : public LuaBehaviour {
 public:
  // Whether the widget's object is switched on, whatever holds for those above.
  virtual bool IsVisible() const;
  virtual void SetVisible(bool on);

  // Has the button on `go` call the function with `go` at each click, once for every time that it was added.
  // The button also grows under the finger, if it wants that.
  void AddClick(platform::SceneObject& go, platform::LuaFunctionRef luafunc) const;
  // Takes all listeners away from the button on `go`, whoever has added them, but for those of its layout.
  void RemoveClick(platform::SceneObject& go) const;
  // Lets go of the functions that the widget keeps.
  void ClearClick();

 protected:
  void OnDestroyed() override;

  // For widgets that keep functions until they end, by names of their own.
  std::map<std::string, platform::LuaFunctionRef> buttonFuncs;
};
