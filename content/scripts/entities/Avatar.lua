-- Another player's character.

local Creature = require "entities.Creature"

local Avatar = class("Avatar", Creature)

-- By its class.
local MODELS = {[1] = 1, [3] = 3}

Avatar.NAME_PLATE = EntityBillboard.BBT_OtherPlayer

function Avatar:ModelId() return MODELS[self.attrs.vocation] end

return Avatar
