-- What a skill leaves behind where the client decides fights. It strikes as hard as whoever has cast it.

local Creature = require "entities.Creature"

local Spawn = class("Spawn", Creature)

Spawn.NAME_PLATE = false
Spawn.MODELS = {}  -- by the rows of its table

function Spawn:ModelId() return self.MODELS[self.entity.spawnObjectId] end

-- Its model serves the next one.
function Spawn:OnEnterWorld()
  self.entity.canRelease = true
  local caster = VornWorld.GetEntity(self.entity.castEntityId)
  if caster then
    for attribute, value in pairs(caster:GetBattleAttributes()) do
      self.entity:SetBattleAttribute(attribute, value)
    end
  end
  Creature.OnEnterWorld(self)
end

return Spawn
