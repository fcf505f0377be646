-- People who trade, tell and teach.

local Creature = require "entities.Creature"
local Markers = require "markers"

local NPC = class("NPC", Creature)

NPC.NAME_PLATE = EntityBillboard.BBT_Npc
NPC.inSight = {}  -- by their ids

-- From afar all are straw dummies, which wear nothing.
function NPC:OnEnterWorld()
  NPC.inSight[self.entity.id] = self
  self.entity.facade = ""
  if self:ModelId() then self.entity:SetActor(EntityCreature.default_model_id) end
end

function NPC:__OnEnterDistance()
  self.entity:SetActor(self:ModelId())
  LuaFacade.SynEntityAttrString(self.entity.id, "facade", self.attrs.facade or "")
  print(self.attrs.name .. " greets you.")
  Markers.Say(self.entity, ("Good evening, %s! Come and sit by the fire."):format(VornWorld.Player.name))
end

function NPC:OnLeaveWorld()
  NPC.inSight[self.entity.id] = nil
  Creature.OnLeaveWorld(self)
  print(self.attrs.name .. " is out of sight.")
end

return NPC
