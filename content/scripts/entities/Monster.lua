-- Wild animals and worse.

local BaseEntity = require "entities.BaseEntity"

local Monster = class("Monster", BaseEntity)

function Monster:OnEnterWorld() print(self.attrs.name .. " comes out of the wood.") end

function Monster:__reuse__(newId)
  self.returns = (self.returns or 0) + 1
  print(("The table of a monster serves for the %d. time after its first."):format(self.returns))
end

function Monster:OnAttrChanged(name, value)
  if name == "cur_hp" then print(("%s has %d hit points."):format(self.attrs.name, value)) end
end
