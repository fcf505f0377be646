-- The wheel. Its marker runs to the prize that the game has drawn.

local Widget = require "components.Widget"
local prizes = require "prizes"

local PrizeWheel = class("PrizeWheel", Widget)

local Turns, Seconds = 3, 1  -- around the wheel; to speed up, and again to cruise

function PrizeWheel:__init__(component)
  Widget.__init__(self, component)
  component.totalTurns, component.stateTime = Turns, Seconds
  self.draws = 0
end

function PrizeWheel:Start()
  for index, prize in ipairs(prizes.onWheel) do
    self:SetIcon(("Container_Items/Slot_%d/Container_Icon"):format(index), prize.icon, {})
  end
end

-- The first one wins the ring, and whoever comes after that the next.
function PrizeWheel:Turn()
  if self.slot then return end  -- it still runs
  self.draws = self.draws + 1
  self.slot = self.draws % #prizes.onWheel + 1
  self.component:StartTurn({self.slot})
end

function PrizeWheel:__endroundturn__()
  self:Tell("__endroundturn__()")
  local prize = prizes.onWheel[self.slot]
  self.slot = nil
  self.panel:Win(prize)
end

return PrizeWheel
