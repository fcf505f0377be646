-- The list of all that lies in the bag, inside its scroll view.

local Widget = require "components.Widget"
require "components.BagItem"

local BagItemList = class("BagItemList", Widget)

function BagItemList:Awake()
  self.component.luaItemType = "BagItem"
  self.component:SetDirection(LuaUIListDirection.LeftToRight, 1, -1)  -- one column, without end
  self.component:SetGap(2, 0)
end

function BagItemList:OnAllItemCreated() end

function BagItemList:OnItemClicked(row)
  self:Tell("OnItemClicked(%s)", row:GetItem().name)
  self.panel:Choose(row.component.Index + 1)
end

return BagItemList
