-- A ware in the smith's menu.

local Widget = require "components.Widget"
local stall = require "stall"

local SmithGood = class("SmithGood", Widget)

function SmithGood:GetGood() return stall[self.component.FIndex + 1].goods[self.component.SIndex + 1] end

-- The menu only notes which row is chosen.
function SmithGood:SetChosen(isChosen)
  self:Part("Selected").active = isChosen
  self:Part("UnSelected").active = not isChosen
end

function SmithGood:__belonglist__(menu) end
function SmithGood:__refresh__() self:SetText("Text_Name", self:GetGood().name) end

return SmithGood
