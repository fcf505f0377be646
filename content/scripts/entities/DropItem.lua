-- What somebody has dropped.

local BaseEntity = require "entities.BaseEntity"
local NamePlates = require "name_plates"

local ANGLE, GRAVITY = 15, 10  -- of the throw: from the vertical, and in m/s^2

local DropItem = class("DropItem", BaseEntity)

-- Those that drop at one point lie around it, each in a place of its own.
local point, lastPlace = {}, 0
local function nextPlace(item)
  local here = item.position
  if here.x ~= point.x or here.z ~= point.z then point, lastPlace = here, 0 end
  lastPlace = item:SetTargetPos(here, lastPlace)
end

function DropItem:OnEnterWorld()
  nextPlace(self.entity)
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

function DropItem:OnLeaveWorld() NamePlates.GiveBack(self.plate) end

return DropItem
