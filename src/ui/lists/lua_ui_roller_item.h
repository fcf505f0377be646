#pragma once

#include <cstdint>

#include "platform/math/vector.h"
#include "ui/lists/entry_methods.h"
#include "ui/widgets/lua_ui_component.h"

// An item of a roller. Its table shows the data of the item's index, and doesn't hear when the item is
// switched on or off.
class LuaUIRollerItem final : public LuaUIComponent {
 public:
  void SetDataDirty() { IsDataDirty = true; }
  void DoRefreshData() { CallFunction(ui::EntryMethods::Instance().refresh); }
  void SetBelongList(const platform::LuaTableRef& belongList) {
    CallFunction(ui::EntryMethods::Instance().belongList, belongList);
  }

  // Is free for the roller to send off.
  void Reset() { onEnd = use = false; }
  // Also leaves the item where it is until then.
  void Stop() {
    onEnd = true;
    use = false;
  }

  int32_t Index = 0;   // of its data, from 1
  bool onEnd = false;  // it has come to the end of its way
  bool use = false;    // it is on its way

  // These are the scripts' own.
  bool IsSelected = false;
  bool IsDataDirty = false;
  int32_t ID = 0;
  platform::Vector3 _startPos, _curPos;

 private:
  void OnEnabled() override {}
  void OnDisabled() override {}
};
