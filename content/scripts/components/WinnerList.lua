-- All winners, of whom only those on this page and the two beside it have a row.

local Widget = require "components.Widget"
local prizes = require "prizes"
require "components.Winner"

local WinnerList = class("WinnerList", Widget)

function WinnerList:Awake()
  self.component.luaItemType = "Winner"
  self.component:SetDirection(LuaUIListDirection.LeftToRight, 1, prizes.winnersPerPage)
end

function WinnerList:OnAllItemCreated() self:Tell("OnAllItemCreated()") end
function WinnerList:OnItemClicked(winner) end

return WinnerList
