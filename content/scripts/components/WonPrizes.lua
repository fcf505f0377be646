-- What the player has won, in a row that the panel's layout places.

local Widget = require "components.Widget"
require "components.WonPrize"

local WonPrizes = class("WonPrizes", Widget)

local Places = 3  -- for the newest ones

function WonPrizes:Awake()
  self.prizes = {}
  self.component.luaItemType = "WonPrize"
end

function WonPrizes:Add(prize)
  table.insert(self.prizes, 1, prize)
  self.component:SetLength(math.min(#self.prizes, Places))
end

function WonPrizes:OnItemClicked(item) self:Tell("OnItemClicked(%s)", item:GetPrize().name) end

return WonPrizes
