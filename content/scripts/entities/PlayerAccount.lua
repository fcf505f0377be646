-- The player, from the login until a character enters the world.

local BaseEntity = require "entities.BaseEntity"
local Connection = require "connection"
local Sdk = require "sdk"

local PlayerAccount = class("PlayerAccount", BaseEntity)

function PlayerAccount:OnEnterWorld()
  print("Welcome, " .. self.attrs.name .. ".")
  ProgressBar.Instance:Close()
  Connection.Watch()
  Sdk.Confirm(self.attrs.name)
  self:Call("sync_time_req", 0)
  self:ChooseAvatar()
end

function PlayerAccount:ChooseAvatar()
  local id, name = next(self.attrs.avatars)
  if not id then
    self:Call("create_avatar_req", {name = "Ann", hair = {colour = "red", length = 3}})
    return
  end
  print(name .. " enters the world.")
  self:Call("choose_avatar_req", id)
end

-- The server's answers.

function PlayerAccount:create_avatar_resp(problem, avatars)
  if problem ~= "" then
    print("There is no new character: " .. problem)
    return
  end
  self.attrs.avatars = avatars
  self:ChooseAvatar()
end

function PlayerAccount:choose_avatar_resp(result)
  if result ~= 0 then print("The character can't enter the world.") end
end

function PlayerAccount:sync_time_resp(seconds)
  print("The server's time is " .. os.date("!%Y-%m-%d %H:%M:%S", seconds) .. ".")
end
