-- All friends, one below the other.

local Widget = require "components.Widget"
local people = require "people"
require "components.Friend"

local FriendList = class("FriendList", Widget)

function FriendList:Awake()
  self.component.luaItemType = "Friend"
  self.component:SetDirection(LuaUIListDirection.LeftToRight, 1, -1)  -- one column, without end
  self.component:SetGap(6, 0)
  self.component:SetLength(#people.friends, 0)
end

function FriendList:OnAllItemCreated() end
function FriendList:OnItemClicked(friend) end

return FriendList
