-- The list of all goods.

local Widget = require "components.Widget"
local goods = require "goods"
require "components.ShopListItem"

local ShopList = class("ShopList", Widget)

local ItemsPerFrame = 10

function ShopList:Awake()
  self.component.luaItemType = "ShopListItem"
  self.component:SetDirection(LuaUIListDirection.LeftToRight, 1, -1)  -- one column, without end
  self.component:SetGap(2, 0)
  self.component:SetLength(#goods, ItemsPerFrame)
  self.component.SelectedIndex = 0
end

function ShopList:GetChosen() return goods[self.component.SelectedIndex + 1] end

function ShopList:OnAllItemCreated() self:Tell("OnAllItemCreated()") end

function ShopList:OnItemClicked(item)
  self:Tell("OnItemClicked(%s)", item:GetGood().name)
  self.shop:Choose(item:GetGood())
end

return ShopList
