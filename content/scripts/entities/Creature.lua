-- All that lives and has a model. A class says which model that is.

local BaseEntity = require "entities.BaseEntity"
local LoneFights = require "lone_fights"
local NamePlates = require "name_plates"

local Creature = class("Creature", BaseEntity)

-- A record of the action data; nil is none.
function Creature:ModelId() return self.attrs.model_id end

function Creature:__setattrstable__(attrs)
  BaseEntity.__setattrstable__(self, attrs)
  LoneFights.Arm(self.entity)
end

function Creature:OnEnterWorld()
  local model = self:ModelId()
  if model then self.entity:SetActor(model) end
end

-- How its name is shown; false is not at all.
Creature.NAME_PLATE = EntityBillboard.BBT_Normal

function Creature:HideName()
  if self.plate then NamePlates.GiveBack(self.plate) end
  self.plate = nil
end

-- Its model stands in the world, in the size that this build has for its kind.
function Creature:OnActorLoaded()
  self.entity:InitActorScale(1)
  self:HideName()
  if not self.NAME_PLATE then return end
  self.plate = NamePlates.Take(self.entity, self.attrs.name, self.NAME_PLATE, self.attrs.max_hp ~= nil)
end

function Creature:__release__()
  BaseEntity.__release__(self)
  self:HideName()
end
function Creature:OnLeaveWorld() self:HideName() end

function Creature:OnControllerLoaded() end
function Creature:OnAnimationEvent(event) end

function Creature:OnDeath() end
function Creature:OnRelive() end
function Creature:OnChangeHp(casterId, oldHp, newHp, attackType) end

function Creature:OnTouchEntity() end
function Creature:__OnEnterDistance() end

return Creature
