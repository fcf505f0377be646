-- Fights that the client decides by itself. The server counts nothing in them and leads nobody, so the fighters get
-- their strength here, and monsters find their own way.

local LoneFights = {}

-- From now on the client decides its fights, or the server again.
function FightAlone(isAlone) LuaFacade.SetBattleServerMode(not isAlone) end

-- Battle attributes. Rates are in ten-thousandths, but the power of a critical blow is in hundredths.
local LEVEL, ATTACK, MAGIC, HIT_RATE, CRITICAL_RATE, CRITICAL_POWER = 302, 16, 21, 36, 41, 43

-- A fighter gets stronger with each level.
function LoneFights.Arm(entity)
  local strength = 10 + 2 * entity.level
  entity:SetBattleAttribute(LEVEL, entity.level)
  entity:SetBattleAttribute(ATTACK, strength)
  entity:SetBattleAttribute(MAGIC, strength)
  entity:SetBattleAttribute(HIT_RATE, 10000)
  entity:SetBattleAttribute(CRITICAL_RATE, 2000)
  entity:SetBattleAttribute(CRITICAL_POWER, 150)
end

-- What monsters can do, by their model: pairs of a skill and its place.
local SKILLS = {[1001] = {3001, 0}, [1005] = {3001, 0, 3002, 0, 3003, 0}}
local OWN_SPEED = -1
local NEAR = 2  -- metres

local function distance(a, b) return math.sqrt((a.x - b.x) ^ 2 + (a.z - b.z) ^ 2) end

-- Casts what is ready and reaches the prey, or comes nearer. Gives the seconds until it can do more.
local function hunt(monster, prey)
  local way = distance(monster.position, prey.position)
  for place = 1, 3 do
    if monster:SkillCanPlayByPos(place) and way <= monster:GetSkillAIRangeByPos(place) / 100 then
      return monster:PlaySkillByPos(place)
    end
  end
  if way > NEAR and monster:CanActiveMove() then monster:MoveByLine(prey.position, OWN_SPEED, nil, NEAR, false) end
  return 0.2
end

local hunters = {}  -- by the monster's id: the seconds until it does something

-- A monster fights the player, until one of them falls.
function LetHunt(id)
  local monster = VornWorld.GetEntity(id)
  monster:SetLearnedSkillDict(SKILLS[monster.monsterId])
  hunters[id] = 0
end

OnLateFrame:Add(function(seconds)
  for id, rest in pairs(hunters) do
    local monster, player = VornWorld.GetEntity(id), VornWorld.Player
    if not (monster and monster.isAlive and player and player.isAlive) then
      hunters[id] = nil
    else
      hunters[id] = rest > seconds and rest - seconds or hunt(monster, player)
    end
  end
end)

return LoneFights
