-- The scroll view with all that lies in the bag. It brings more whenever the player pushes on at its end.

local Widget = require "components.Widget"
local belongings = require "belongings"
require "components.BagItemList"

local BagItems = class("BagItems", Widget)

local AtFirst, More = 14, 6

function BagItems:Awake()
  self.component:SetCheckEnded(true)  -- so that it tells `OnMoveEnd`
  self.list = self:AddWidget("Mask/Content", "LuaUIList", "BagItemList")
  self:Show(AtFirst)
end

function BagItems:Refresh() self.list.component:SetAllItemDirty() end

function BagItems:Show(count)
  self.count = math.min(count, #belongings.items)
  self.list.component:SetLength(self.count, 0)
end

function BagItems:OnRequestNext()
  self:Tell("OnRequestNext()")
  self:Show(self.count + More)
end

function BagItems:OnRequestPre() self:Tell("OnRequestPre()") end
function BagItems:OnMoveEnd() self:Tell("OnMoveEnd()") end
function BagItems:OnClick() end

return BagItems
