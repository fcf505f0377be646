-- Wild animals and worse.

local Creature = require "entities.Creature"

local BOSS = 3  -- monsters of this type and above
local WILD = 2  -- whose side they are on where the client decides fights; players are on 0

local Monster = class("Monster", Creature)

-- Its body lies for a while, and then serves the next one.
function Monster:__setattrstable__(attrs)
  Creature.__setattrstable__(self, attrs)
  self.entity.monsterId = attrs.model_id
  self.entity.clientCamp = WILD
  local isBoss = self.entity.monsterType >= BOSS
  self.NAME_PLATE = not isBoss and Creature.NAME_PLATE  -- of a boss the board tells, at the top of the screen
  self.entity.superArmorLevel = isBoss and 1 or 0       -- no common blow throws back a boss
  self.entity.canRelease = true
  self.entity.hasActorDeathController = true
end

function Monster:OnEnterWorld()
  print(self.attrs.name .. " comes out of the wood.")
  Creature.OnEnterWorld(self)
end

function Monster:__reuse__(newId) print("The table of a monster serves again, for " .. newId .. ".") end

function Monster:OnAttrChanged(name, value)
  if name == "cur_hp" then print(("%s has %d hit points."):format(self.attrs.name, value)) end
end

function Monster:OnDeath() print(self.attrs.name .. " is dead.") end
function Monster:OnRelive() end

return Monster
