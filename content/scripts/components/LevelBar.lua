-- Shows how far the player has come in a level. The bar runs on through as many levels as he gains.

local Widget = require "components.Widget"
local belongings = require "belongings"

local LevelBar = class("LevelBar", Widget)

function LevelBar:Awake()
  self.reached = belongings.level
  self.level = math.floor(self.reached)
  self.bar = self:Part("Image_Fill"):Add("XImageUpgradeFilling")
  self.bar.Damping = 0.2
  self.amount = self.reached - self.level  -- that shows
  self.bar:SetValueDirectly(self.amount)
  self.tick = function() self:Follow(self.bar.FillingAmount) end
end

function LevelBar:OnEnable() OnFrame:Add(self.tick) end
function LevelBar:OnDisable() OnFrame:Remove(self.tick) end

function LevelBar:Gain(levels)
  self.reached = self.reached + levels
  self.bar:SetValue(self.reached - self.level)
end

-- A bar that has been full begins anew, with the next level.
function LevelBar:Follow(amount)
  if self.bar.IsFilling and amount < self.amount then
    self.level = self.level + 1
    self:SetText("Text", "Level " .. self.level)
    print(("Bag: the player has come to level %d."):format(self.level))
  end
  self.amount = amount
end

return LevelBar
