-- All that lives and has a model. A class says which model that is.

local BaseEntity = require "entities.BaseEntity"

local Creature = class("Creature", BaseEntity)

-- A record of the action data; nil is none.
function Creature:ModelId() return self.attrs.model_id end

function Creature:OnEnterWorld()
  local model = self:ModelId()
  if model then self.entity:SetActor(model) end
end

-- Its model stands in the world.
function Creature:OnActorLoaded() end
function Creature:OnControllerLoaded() end
function Creature:OnAnimationEvent(event) end

function Creature:OnDeath() end
function Creature:OnRelive() end
function Creature:OnChangeHp(casterId, oldHp, newHp, attackType) end

function Creature:OnTouchEntity() end
function Creature:__OnEnterDistance() end

return Creature
