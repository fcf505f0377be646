-- What the client tells the interface of fights. Much of it a game would show, and this one prints.

local BossBoard = require "boss_board"
local Hud = require "hud"

local ACTIONS = 2  -- the part of the interface with the skills

local function nameOf(id)
  local entity = id ~= 0 and VornWorld.GetEntity(id)
  return entity and entity.name or "nobody"
end

function CSCALL_CONTROL_UI(isShown, part)
  if part ~= ACTIONS then return end
  print(isShown and "Skills may be cast here." or "It is safe here: the skills are hidden.")
  Hud.ShowSkills(isShown)
end

-- The player fights a boss, or no more.
function CSCALL_CONTROL_BOSSSTATE(isShown, id)
  print(isShown and ("The board shows %s."):format(nameOf(id)) or "The board goes.")
  if isShown then BossBoard.Show(id) else BossBoard.Hide() end
end

-- A heal of his is no number over his head.
function CSCALL_PLAYER_RECOVER(points) print(("You get back %s hit points."):format(tostring(points))) end

-- The player has stood still for long, or is struck after that. The first is told every second, and only while the check
-- is on.
local IDLE = "1"
function CSCALL_AUTO_FIGHT(occasion)
  print(occasion == IDLE and "You have stood there for long." or "You are struck while you stand there.")
  if occasion == IDLE then VornWorld.Player.isOpenAutoFightCheck = false end
end

-- Hostile players around, in three places, those who attack first. Whoever comes or goes may move the others, and
-- each place is told by itself. So this waits for the end of the frame.
local enemies, attacks, isNew = {0, 0, 0}, {}, false

function CSCALL_ON_ENEMY_AVATAR_ID_CHANGE(place, id) enemies[place], isNew = id, true end
function CSCALL_ON_ENEMY_AVATAR_STATE_CHANGE(place, state) attacks[place], isNew = state == 1, true end

OnLateFrame:Add(function()
  if not isNew then return end
  isNew = false
  local names = {}
  for place, id in ipairs(enemies) do
    if id ~= 0 then names[#names + 1] = nameOf(id) .. (attacks[place] and " (attacks)" or "") end
  end
  print(("Enemies around: %s."):format(#names > 0 and table.concat(names, ", ") or "none"))
end)

function CSCALL_ON_BUFFER_CHANGE()
  print("The player's buffs: " .. VornWorld.Player:GetCurBufferIDList())
end

function CSCALL_ON_NORMAL_TRANSFORM(id, isOn, shape) end
function CSCALL_ON_ANGEL_TRANSFORM(id, isOn) end

-- What the player does.

function GiveBuff(id, buff)
  local AS_LONG_AS_USUAL = 0
  VornWorld.GetEntity(id):AddBuffer(buff, AS_LONG_AS_USUAL)
end
function NextTarget() LuaFacade.SwitchLockTarget() end
