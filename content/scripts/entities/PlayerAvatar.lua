-- The player's own character.

local AreaMap = require "area_map"
local Avatar = require "entities.Avatar"
local Bag = require "bag"
local BossBoard = require "boss_board"
local Connection = require "connection"
local Hud = require "hud"
local Lands = require "lands"
local Login = require "login"
local LoneFights = require "lone_fights"
local Scenes = require "scenes"

local LIGHT_FIRE = 12
local NEWS = {cur_hp = "You have %s hit points.", exp = "You have %s points of experience."}

local PlayerAvatar = class("PlayerAvatar", Avatar)

PlayerAvatar.NAME_PLATE = false  -- one knows who one is

function PlayerAvatar:LightFire()
  print(self.attrs.name .. " lights a fire.")
  self.entity:ActionRpcCall("action_req", LIGHT_FIRE, {"oak", 3})
end

function PlayerAvatar:action_resp(action, answer)
  if action ~= LIGHT_FIRE then return end
  local fire = LuaFacade.AddLuaBehaviour(SceneObject.Create("Campfire"), "Campfire")
  fire:Burn(answer.seconds)
end

-- It has no place in the world yet, and so no model.
function PlayerAvatar:OnEnterWorld()
  Connection.Watch()  -- servers may give a character without an account
  LoneFights.Arm(self.entity)
end

local function forgetPlace()
  AreaMap.Close()
  Bag.Close()  -- behind it lies a picture of the place
  HideGoal()
end

function PlayerAvatar:OnLeaveWorld()
  Avatar.OnLeaveWorld(self)
  forgetPlace()
  Scenes.Forget()
  BossBoard.Hide()
  LuaFacade.HideWaitingResLoading()  -- the next player may need no new lands
  Hud.Remove()
  FightAlone(false)  -- the next player's fights are up to the server
end

function PlayerAvatar:count_resp(number) print("The server has counted to " .. number .. ".") end

function PlayerAvatar:sync_time_resp(seconds) end
function PlayerAvatar:RefreshTargetId(id)
  local target = id ~= 0 and VornWorld.GetEntity(id)
  print(target and ("%s has an eye on %s."):format(self.attrs.name, target.name) or "There is no target any more.")
end
function PlayerAvatar:OnEnterTransform() end
function PlayerAvatar:OnLeaveTransform() end

-- What is made before the scene stands goes with the old one.
function PlayerAvatar:EnterMap(map)
  if map == self.map then return end  -- the server tells it again
  self.map = map
  forgetPlace()
  self.entity.map_id = map
  Scenes.Enter(map, function()
    self.entity:SetActor(self:ModelId())
    LuaFacade.SetPlayerSyncPosState(true)
    self:LightFire()
  end)
  Login.Close()
end

function PlayerAvatar:OnAttrChanged(name, value)
  if name == "map_id" then self:EnterMap(value) end
  if name == "level" then Lands.GoOnTo(value) end
  if name == "inAttackState" then print(value and "You fight." or "The fight is over.") end
  if NEWS[name] then print(NEWS[name]:format(tostring(value))) end
end
