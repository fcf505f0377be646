-- Follows its owner.

local Creature = require "entities.Creature"

local Pet = class("Pet", Creature)

local YOUNG = 0.6  -- of the size that its kind has in the wild

-- The settings hide it with its owner, so the two must know each other.
function Pet:__setattrstable__(attrs)
  Creature.__setattrstable__(self, attrs)
  self.entity.owner_id = attrs.owner_id
  self.entity:AddScaleMlp(YOUNG)
  local owner = VornWorld.GetEntity(attrs.owner_id)
  if owner then owner.pet_eid = self.entity.id end
end

return Pet
