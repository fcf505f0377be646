-- What somebody has dropped.

local BaseEntity = require "entities.BaseEntity"
local NamePlates = require "name_plates"

local ANGLE, GRAVITY = 15, 10  -- of the throw: from the vertical, and in m/s^2

local DropItem = class("DropItem", BaseEntity)

-- Those that drop at one point lie around it, each in a place of its own. Once a thing has gone, its place is free.
local taken = {}

function DropItem:TakePlace()
  local point, number = self.entity.position, 0
  repeat
    number = self.entity:SetTargetPos(point, number)
    self.place = ("%d around %g, %g"):format(number, point.x, point.z)
  until not taken[self.place]
  taken[self.place] = true
end

function DropItem:OnEnterWorld()
  self:TakePlace()
  self.entity:SetModel(self.attrs.model_id)
  self.plate = NamePlates.Take(self.entity, self.attrs.name, EntityBillboard.BBT_Npc)
end

function DropItem:OnModelLoaded() self.entity:BounceToTargetPos(ANGLE, GRAVITY) end

function DropItem:OnBounceEnd()
  local place = self.entity.position
  print(("%s lies at %.1f, %.1f."):format(self.attrs.name, place.x, place.z))
  if self.attrs.effect_id then self.entity:SetEffectModel(self.attrs.effect_id) end
end

function DropItem:OnEffectModelLoaded() end

function DropItem:OnAttrChanged(name, value)
  if name ~= "taken_by" then return end
  print(self.attrs.name .. " is picked up.")
  self.entity:FlyToEntity()
end

function DropItem:OnLeaveWorld()
  taken[self.place] = nil
  NamePlates.GiveBack(self.plate)
end

return DropItem
