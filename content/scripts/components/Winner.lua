-- Somebody who has won before.

local Widget = require "components.Widget"
local prizes = require "prizes"

local Winner = class("Winner", Widget)

function Winner:__belonglist__(list) end

function Winner:__refresh__()
  local winner = prizes.winners[self.component.Index + 1]
  self:SetText("Text_Number", winner.number .. ".")
  self:SetText("Text_Name", winner.name)
  self:SetIcon("Container_Icon", winner.prize.icon, {})
end

return Winner
