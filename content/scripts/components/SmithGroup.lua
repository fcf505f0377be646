-- A group of wares in the smith's menu.

local Widget = require "components.Widget"
local stall = require "stall"

local SmithGroup = class("SmithGroup", Widget)

function SmithGroup:GetGroup() return stall[self.component.FIndex + 1] end

function SmithGroup:ShowOpen(isOpen)
  self:Part("Image_Open").active = isOpen
  self:Part("Image_Closed").active = not isOpen
end

function SmithGroup:__belonglist__(menu) end
function SmithGroup:__refresh__() self:SetText("Text_Name", self:GetGroup().name) end

return SmithGroup
