-- A row of the list. It is asked for its data when it comes into view.

local Widget = require "components.Widget"
local goods = require "goods"

local ShopListItem = class("ShopListItem", Widget)

local Cheap, Dear = {r = 0.62, g = 0.82, b = 0.63, a = 1}, {r = 0.91, g = 0.47, b = 0.49, a = 1}

function ShopListItem:GetGood() return goods[self.component.Index + 1] end

function ShopListItem:__belonglist__(list) self.list = list end

function ShopListItem:__refresh__()
  local good = self:GetGood()
  self:SetText("Container_content/Text_Name", good.name)
  self:SetText("Container_content/Text_Price", tostring(good.price))
  local canPay = good.price <= self.list.shop.coins
  self:Part("Container_content/Text_Price"):Get("TextWrapper").color = canPay and Cheap or Dear
end

return ShopListItem
