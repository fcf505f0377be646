-- Another player's character.

local Creature = require "entities.Creature"
local Pet = require "entities.Pet"

local Avatar = class("Avatar", Creature)

-- By its class.
local MODELS = {[1] = 1, [3] = 3}

Avatar.NAME_PLATE = EntityBillboard.BBT_OtherPlayer

function Avatar:ModelId() return MODELS[self.attrs.vocation] end

function Avatar:__setattrstable__(attrs)
  Creature.__setattrstable__(self, attrs)
  self.entity.pet_eid = Pet.of[self.entity.id] or 0
end

return Avatar
