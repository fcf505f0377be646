-- People who trade, tell and teach.

local NPC = class("NPC", require "entities.BaseEntity")

function NPC:OnEnterWorld() print(self.attrs.name .. " greets you.") end
function NPC:OnLeaveWorld() print(self.attrs.name .. " is out of sight.") end
