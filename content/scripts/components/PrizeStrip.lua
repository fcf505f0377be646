-- The strip on which further prizes glide by.

local Widget = require "components.Widget"
local prizes = require "prizes"
require "components.GlidingPrize"

local PrizeStrip = class("PrizeStrip", Widget)

local From, To = {x = 420, y = 0, z = 0}, {x = -420, y = 0, z = 0}
local Seconds, Spacing, AtFirst = 14, 118, 6

function PrizeStrip:Awake()
  local roller = self.component
  roller:SetItemType("GlidingPrize", 0)
  roller:SetFromToPos(From, To, Seconds, Spacing, AtFirst)
  roller:SetLength(#prizes.others)
  roller:OnStart()
end

return PrizeStrip
