-- One thing on the shelf.

local Widget = require "components.Widget"
local belongings = require "belongings"

local Treasure = class("Treasure", Widget)

function Treasure:__belonglist__(list) end

function Treasure:__refresh__()
  local treasure = belongings.treasures[self.component.Index + 1]
  self:SetText("Container_content/Text_Name", treasure.name)
  if not treasure.complexIcon then
    return self:SetIcon("Container_content/Container_Icon", treasure.icon, treasure)
  end
  local icon = self:Part("Container_content/Container_Icon"):Add("VUzidObjectComplexIcon")
  icon:AddComplexIcon(treasure.complexIcon)
  icon:StartPlay()
end

return Treasure
