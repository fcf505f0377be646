-- Shows how far the player has come in a level. The bar runs on through as many levels as he gains.

local Widget = require "components.Widget"

local LevelBar = class("LevelBar", Widget)

function LevelBar:Awake()
  self.level, self.reached = 7, 7.6
  self.bar = self.object:FindChild("Image_Fill"):Add("XImageUpgradeFilling")
  self.bar.Damping = 0.2
  self.bar:SetValueDirectly(self.reached - self.level)
  self.tick = function()
    if self.reached >= self.level + 1 and not self.bar.IsFilling then self:TellLevel() end
  end
end

function LevelBar:OnEnable() OnFrame:Add(self.tick) end
function LevelBar:OnDisable() OnFrame:Remove(self.tick) end

function LevelBar:Gain(levels)
  self.reached = self.reached + levels
  self.bar:SetValue(self.reached - self.level)
end

function LevelBar:TellLevel()
  self.level = math.floor(self.reached)
  self:SetText("Text", "Level " .. self.level)
  print(("Bag: the player has come to level %d."):format(self.level))
end

return LevelBar
