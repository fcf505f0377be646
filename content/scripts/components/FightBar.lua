-- Stands behind a bar, which tells it when it has come to its value.

local Widget = require "components.Widget"

local FightBar = class("FightBar", Widget)

function FightBar:OnProgressTweenCompleted() self:Tell("OnProgressTweenCompleted()") end
function FightBar:OnProgressNextTween() end

return FightBar
