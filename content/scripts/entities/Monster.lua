-- Wild animals and worse.

local BaseEntity = require "entities.BaseEntity"

local Monster = class("Monster", BaseEntity)

function Monster:OnEnterWorld() print(self.attrs.name .. " comes out of the wood.") end

function Monster:__reuse__(newId) print("The table of a monster serves again, for " .. newId .. ".") end

function Monster:OnAttrChanged(name, value)
  if name == "cur_hp" then print(("%s has %d hit points."):format(self.attrs.name, value)) end
end
