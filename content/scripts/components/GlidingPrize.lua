-- A prize on the strip. Whenever it comes in again, it shows the next one.

local Widget = require "components.Widget"
local prizes = require "prizes"

local GlidingPrize = class("GlidingPrize", Widget)

function GlidingPrize:__belonglist__(strip) end

function GlidingPrize:__refresh__()
  self:Tell("__refresh__() for number %d", self.component.Index)
  self:SetIcon("Container_Icon", prizes.others[self.component.Index], {})
end

return GlidingPrize
