-- What the player can do, and what the client tells the interface of it. A game would show it; this one prints it.

-- What those of a class learn: pairs of a skill and its place, where 0 is the one that its record names.
local SKILLS = {[1] = {1001, 0, 1002, 0, 1003, 0, 1004, 0, 1005, 0, 1006, 0, 1007, 0, 1008, 0}}
local FROST = {2001, 6, 2002, 7}  -- for those who have found the scroll
-- Pairs of a button and the place that it shows.
local BUTTONS = {1, 1, 2, 2, 3, 3, 4, 4, 5, 5}
-- What one sees on them, by the icon.
local NAMES = {
  [201] = "Slash", [202] = "Whirlwind", [205] = "Gather Strength", [206] = "Mighty Blow", [207] = "Earthshaker",
  [208] = "Lunge", [209] = "Burning Slash",
}

function TakeUpSkills()
  local player = VornWorld.Player
  player:SetPlayerGroundSkillPosList(BUTTONS)
  player:SetLearnedSkillDict(SKILLS[player.vocation])
  player:InitSkillButtons()
end

function LearnFrost()
  local skills = {unpack(SKILLS[VornWorld.Player.vocation])}
  for _, number in ipairs(FROST) do skills[#skills + 1] = number end
  VornWorld.Player:SetLearnedSkillDict(skills)
end

function PressSkill(place) return VornWorld.Player:PlaySkillByPos(place) end
function LetSkillGo(place) VornWorld.Player:ReleaseSkillByPos(place) end

-- The stick on a button whose skill is aimed: to the right and up on the screen, and how far.
function AimSkill(right, up, strength)
  LuaGameState.skillStickDirection, LuaGameState.skillStickStrength = {x = right, y = up}, strength
end

-- A cast changes most buttons at once, so this waits for the end of the frame.
local news, common = {}, 0
OnLateFrame:Add(function()
  if common > 0 then news[#news + 1] = ("the others wait %.1f s"):format(common) end
  if #news > 0 then print(table.concat(news, ", ") .. ".") end
  news, common = {}, 0
end)

function CSCALL_CHANGE_SKILL_ICON(button, icon)
  news[#news + 1] = ("button %d shows %s"):format(button, NAMES[icon] or "nothing")
end

-- Milliseconds: what is left, and of how much. Below 0 that is the common cooldown. What has charges tells in how
-- long all of them are back, and how long one takes.
function CSCALL_CHANGE_SKILL_CD(button, left, whole, round)
  if round > 0 then
    news[#news + 1] = ("button %d has %d of %d charges"):format(button, (whole - left) / round, whole / round)
  elseif left > 0 then
    news[#news + 1] = ("button %d waits %.1f s"):format(button, left / 1000)
  else
    common = math.max(common, -left / 1000)
  end
end

function CSCALL_REFRESH_LAST_CAST_SPELL(skill) news[#news + 1] = "she casts " .. skill end

-- Of those whose casts somebody watches: `entity:TriggerPlaySkillEvent(true, 0)`.
function CSCALL_ON_ENTITY_PLAY_SKILL_BY_ID(id, skill)
  print(("%s casts %d."):format(VornWorld.GetEntity(id).name, skill))
end
function WatchCasts(id) VornWorld.GetEntity(id):TriggerPlaySkillEvent(true, 0) end
