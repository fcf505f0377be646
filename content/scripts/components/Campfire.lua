-- A component that a script animates: its object is gone when the fire is.

local Campfire = class("Campfire")

function Campfire:__init__(component)
  self.object = component.owner
  self.secondsLeft = 0
  self.tick = function(seconds)
    self.secondsLeft = self.secondsLeft - seconds
    if self.secondsLeft < 0 then self.object:Destroy() end
  end
end

function Campfire:Burn(seconds) self.secondsLeft = seconds end

-- The client calls all of these, so that one with nothing to do is there, too.
function Campfire:Awake() end
function Campfire:OnEnable() OnFrame:Add(self.tick) end
function Campfire:Start() print("The fire burns.") end
function Campfire:OnDisable() OnFrame:Remove(self.tick) end
function Campfire:__destroy__() print("The fire has burnt down.") end
