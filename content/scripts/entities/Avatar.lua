-- Another player's character.

local Creature = require "entities.Creature"

local Avatar = class("Avatar", Creature)

-- By its class.
local MODELS = {[1] = 1, [3] = 3}

function Avatar:ModelId() return MODELS[self.attrs.vocation] end

return Avatar
