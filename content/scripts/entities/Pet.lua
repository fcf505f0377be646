-- Follows its owner.

local Creature = require "entities.Creature"

local Pet = class("Pet", Creature)

local YOUNG = 0.6  -- of the size that its kind has in the wild

Pet.of = {}  -- the id of each by that of its owner, who may come later

-- The settings hide it with its owner, so the two must know each other.
local function tie(ownerId, petId)
  Pet.of[ownerId] = petId
  local owner = VornWorld.GetEntity(ownerId)
  if owner then owner.pet_eid = petId or 0 end
end

function Pet:__setattrstable__(attrs)
  Creature.__setattrstable__(self, attrs)
  self.entity.owner_id = attrs.owner_id
  self.entity:AddScaleMlp(YOUNG)
  tie(attrs.owner_id, self.entity.id)
end

-- Its id may go to somebody else.
function Pet:OnLeaveWorld()
  Creature.OnLeaveWorld(self)
  local owner = self.attrs.owner_id
  if Pet.of[owner] == self.entity.id then tie(owner, nil) end
end

return Pet
