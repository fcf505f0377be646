-- A row of the list in the bag.

local Widget = require "components.Widget"
local belongings = require "belongings"

local BagItem = class("BagItem", Widget)

function BagItem:GetItem() return belongings.items[self.component.Index + 1] end

function BagItem:__belonglist__(list) end

function BagItem:__refresh__()
  local item = self:GetItem()
  self:SetIcon("Container_content/Container_Icon", item.icon, {color = item.color, isGray = item.count == 0})
  self:SetText("Container_content/Text_Name", item.name)
  self:SetText("Container_content/Text_Count", tostring(item.count))
end

return BagItem
