-- Flies until it meets something.

local Spawn = require "entities.Spawn"

local ThrowObject = class("ThrowObject", Spawn)

ThrowObject.MODELS = {[1] = 2001, [2] = 2002}

-- The models of others, who have come earlier, can wait.
function ThrowObject:OnEnterWorld()
  self.entity.isLoadImmediately = true
  Spawn.OnEnterWorld(self)
end

return ThrowObject
