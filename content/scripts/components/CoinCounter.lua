-- Shows the player's coins, and counts on when there are more.

local Widget = require "components.Widget"
local belongings = require "belongings"

local CoinCounter = class("CoinCounter", Widget)

local Seconds = 1  -- for which it counts
local PingPong = 4

function CoinCounter:Awake()
  self.number = self.object:Get("XArtNumber")
  self.coins, self.shown, self.pace = belongings.coins, belongings.coins, 0
  self.number:SetNumber(self.coins)
  self.number:SetPingPongTime(1)  -- a pulse goes out and back
  self.tick = function(seconds)
    if self.shown < self.coins then self:Count(seconds) end
  end
end

function CoinCounter:OnEnable() OnFrame:Add(self.tick) end
function CoinCounter:OnDisable() OnFrame:Remove(self.tick) end

function CoinCounter:Add(coins)
  self.coins = self.coins + coins
  self.pace = (self.coins - self.shown) / Seconds
end

function CoinCounter:Count(seconds)
  self.shown = math.min(self.shown + self.pace * seconds, self.coins)
  self.number:SetNumber(math.floor(self.shown))
  if self.shown < self.coins then return end
  self.number:SetFromToScale(1, 1.25, 0.15, PingPong, function()
    print(("Bag: the player has %d coins."):format(self.coins))
  end)
end

return CoinCounter
