-- People who trade, tell and teach.

local Creature = require "entities.Creature"

local NPC = class("NPC", Creature)

NPC.NAME_PLATE = EntityBillboard.BBT_Npc

function NPC:OnEnterWorld()
  print(self.attrs.name .. " greets you.")
  Creature.OnEnterWorld(self)
end

function NPC:OnLeaveWorld()
  Creature.OnLeaveWorld(self)
  print(self.attrs.name .. " is out of sight.")
end

return NPC
