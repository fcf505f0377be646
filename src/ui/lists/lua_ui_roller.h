#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "lua/driver/lua_behaviour.h"
#include "ui/lists/item_run.h"
#include "ui/lists/lua_ui_roller_item.h"
#include "ui/widgets/hide_position.h"

// Lets items glide past, such as the prizes of a game or the lines of a marquee. Each child of its child
// "Container_Items" carries one. An item that has come to the end goes back to the start, and takes the next
// of the data when there is room behind the one before.
class LuaUIRoller final : public LuaBehaviour {
 public:
  static constexpr platform::Vector3 HIDE_POSITION = ui::HidePosition;  // of items that wait for a start

  // Makes the items that are missing, each with a table of this class. With a `countPerFrame` a roller on
  // show makes only so many in each frame, and then starts.
  void SetItemType(std::string_view itemType, int32_t countPerFrame);
  // How many data there are. All items leave the strip, and come back one by one if it moves.
  void SetLength(int32_t count);
  // The way of the items, in `duration` seconds. They are `itemSize` apart, along x. A start shows
  // `startItemCount` of them at once.
  void SetFromToPos(platform::Vector3 from, platform::Vector3 to, float duration, float itemSize,
                    int32_t startItemCount);

  // Begins with the first of the data. Items that are still on their way begin again, too.
  void OnStart();
  void OnStop() { isTweening = false; }
  void OnContinue() { isTweening = true; }
  // Sends off the next item without waiting for room. Null if none is free, or there are no data.
  platform::Ref<LuaUIRollerItem> GetItem();

  std::string luaItemType;

 private:
  void OnCreated() override;
  void OnFrame() override;

  void MakeItems(int32_t most);
  void MakeItem(platform::SceneObject& slot);
  // Frees all items, and lets them wait at that place.
  void TakeBack(platform::Vector3 place);

  platform::Ref<LuaUIRollerItem> FindFreeItem() const;
  void SendOff(LuaUIRollerItem& item, platform::Vector3 place);
  bool HasRoomBehind(platform::Vector3 place) const;
  void Move(LuaUIRollerItem& item, platform::Vector3 step);

  std::vector<platform::Ref<platform::SceneObject>> slots;
  int32_t itemsPerFrame = 0;
  bool isCreating = false;

  platform::Vector3 fromPos, toPos;
  platform::Vector3 speed;  // in units per second
  float itemSize = 0;
  int32_t startItemCount = 0;

  int32_t length = 0;
  int32_t curIndex = 1;  // of the data for the next item
  bool isTweening = false;
  platform::Ref<LuaUIRollerItem> lastShowItem;  // null if the next one has room at once
  ui::ItemRuns runs;
};
