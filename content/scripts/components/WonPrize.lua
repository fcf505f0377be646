-- One of the prizes that the player has won.

local Widget = require "components.Widget"

local WonPrize = class("WonPrize", Widget)

function WonPrize:GetPrize() return self.won.prizes[self.component.Index + 1] end

function WonPrize:__belonglist__(won) self.won = won end
function WonPrize:__refresh__() self:SetIcon("Container_Icon", self:GetPrize().icon, {}) end

return WonPrize
