-- The player's own character.

local BaseEntity = require "entities.BaseEntity"
local Scenes = require "scenes"

local LIGHT_FIRE = 12
local NEWS = {cur_hp = "You have %s hit points.", exp = "You have %s points of experience."}

local PlayerAvatar = class("PlayerAvatar", BaseEntity)

function PlayerAvatar:LightFire()
  print(self.attrs.name .. " lights a fire.")
  self.entity:ActionRpcCall("action_req", LIGHT_FIRE, {"oak", 3})
end

function PlayerAvatar:action_resp(action, answer)
  if action ~= LIGHT_FIRE then return end
  local fire = LuaFacade.AddLuaBehaviour(SceneObject.Create("Campfire"), "Campfire")
  fire:Burn(answer.seconds)
end

function PlayerAvatar:count_resp(number) print("The server has counted to " .. number .. ".") end

function PlayerAvatar:OnAttrChanged(name, value)
  -- What is made before the scene stands goes with the old one.
  if name == "map_id" then Scenes.Enter(value, function() self:LightFire() end) end
  if NEWS[name] then print(NEWS[name]:format(tostring(value))) end
end
