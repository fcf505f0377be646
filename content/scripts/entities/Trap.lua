-- Lies in wait.

local Spawn = require "entities.Spawn"

local Trap = class("Trap", Spawn)

Trap.MODELS = {[1] = 2003, [2] = 2004}

function Trap:OnEnterWorld()
  self.entity.showProjection = false  -- flat as it is
  Spawn.OnEnterWorld(self)
end

return Trap
