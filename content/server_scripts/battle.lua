-- The rules of fights in the ring, for the scripts of whole games, which run after this one. What comes of a fight is
-- decided here, by the hit points and by the places that the client tells. Lengths are in metres, angles in degrees and
-- times in seconds.

looks_on = false  -- once the client decides by itself

local fighters = {}

-- How far that place is from `from`: ahead of him, to his right, and in all.
local function way(from, place)
  local x, z, yaw = place.x - from.x, place.z - from.z, math.rad(from.ry)
  return x * math.sin(yaw) + z * math.cos(yaw), x * math.cos(yaw) - z * math.sin(yaw), math.sqrt(x * x + z * z)
end

-- Nobody is thrown out of the ring: its stones stop him.
local function within_ring(x, z)
  local distance = math.sqrt((x - 70) ^ 2 + (z - 50) ^ 2)
  local share = math.min(1, 12.7 / distance)
  return 70 + (x - 70) * share, 50 + (z - 50) * share
end

local function face(who, place) who.ry = math.deg(math.atan2(place.x - who.x, place.z - who.z)) % 360 end

-- ---- What skills do ----

-- Who touches a region, by how far he is ahead of its origin, to the right of it and away.
local function sector(radius, angle)
  return function(ahead, right, distance)
    return distance <= radius and math.deg(math.atan2(math.abs(right), ahead)) <= angle / 2
  end
end
local function rectangle(length, width)
  return function(ahead, right, _, girth)
    return ahead >= -girth and ahead <= length + girth and math.abs(right) <= width / 2 + girth
  end
end
local function circle(radius)
  return function(_, _, distance, girth) return distance <= radius + girth end
end

-- By the skill. The sizes are those of the action's row, by which the client draws the warnings.
local BLOWS = {
  [1001] = {action = 10012, start = 0.15, delay = 0, region = sector(3, 120), power = 1},
  [1008] = {action = 10051, start = 0, delay = 1.2, region = circle(2.5), power = 1.5},
  [3001] = {action = 10011, start = 0.3, delay = 0, region = sector(3, 120), power = 0.5},
  [3002] = {action = 30021, start = 0, delay = 1, region = rectangle(8, 3), power = 1.5},
}
local PUSH, PUSH_SPEED = 4, 12

local function cm(metres) return math.floor(metres * 100 + 0.5) end
local function steps(angle) return math.floor(angle / 2 + 0.5) % 180 end

-- Of whole numbers and bytes, by their places.
local function message(fields)
  local list = {}
  for place, value in pairs(fields) do
    list[#list + 1] = {place, type(value) == "string" and "bytes" or "int", value}
  end
  return pb.write(list)
end

-- ---- A blow ----

-- Whoever is struck unawares is hurt twice as much, and thrown back.
local function strike(caster, target, power)
  local isCritical = target ~= player and not target.foe
  local damage = math.floor(caster.attack * power * (isCritical and 2 or 1))
  local unit = {target.id, damage, isCritical and 3 or 1}
  if isCritical then
    local _, _, distance = way(caster, target)
    local x, z = (target.x - caster.x) / distance, (target.z - caster.z) / distance
    unit[7], unit[12], unit[13] = 1, cm(PUSH), cm(PUSH_SPEED)
    unit[8], unit[9], unit[10] = cm(target.x + x * PUSH - caster.x), 0, cm(target.z + z * PUSH - caster.z)
    target.x, target.z = within_ring(target.x + x * PUSH, target.z + z * PUSH)
    start(function() wait(0.8) target.isAngry = true end)
  end
  target.hp, target.foe = math.max(0, target.hp - damage), caster
  return message(unit)
end

-- The hit points follow a moment after their blow.
local function judge(caster, skill, origin)
  local blow, struck = BLOWS[skill], {}
  local fields = {{1, "int", caster.id}, {2, "int", skill}, {3, "int", blow.action}, {5, "int", cm(caster.x)},
                  {7, "int", cm(caster.z)}, {11, "int", cm(origin.x - caster.x)}, {13, "int", cm(origin.z - caster.z)}}
  for _, target in ipairs(fighters) do
    local ahead, right, distance = way(origin, target)
    local isFoe = (target == player) ~= (caster == player)
    if isFoe and target.hp > 0 and blow.region(ahead, right, distance, target.girth) then
      fields[#fields + 1] = {4, "bytes", strike(caster, target, blow.power)}
      struck[#struck + 1] = target
    end
  end
  player:call("SpellDamageResp", pb.write(fields))
  wait(0.1)
  for _, target in ipairs(struck) do target:set{cur_hp = target.hp} end
end

-- An action begins where its caster stands. One that is aimed gets its place a moment later.
local function act(caster, skill, target, aim)
  local blow = BLOWS[skill]
  wait(blow.start)
  if caster.hp <= 0 then return end
  local NO_WARNING = 361
  player:call("SpellActionResp", message{
    caster.id, skill, blow.action, target, 0, 0, 0, aim and NO_WARNING or 0, steps(caster.ry), 0,
    [16] = cm(blow.delay) * 10})
  local origin = aim or {x = caster.x, z = caster.z, ry = caster.ry}
  if aim then
    wait(0.2)
    player:call("SpellActionOriginResp", message{caster.id, skill, blow.action, cm(aim.x), cm(aim.z), 0, 0, 0, 0})
  end
  wait(blow.delay - (aim and 0.2 or 0))
  if caster.hp > 0 then judge(caster, skill, origin) end
end

-- ---- The monsters ----

local function cast(monster, skill, target)
  face(monster, target)
  player:call("OtherCastSpellResp", message{
    monster.id, skill, cm(monster.x), 0, cm(monster.z), 0, steps(monster.ry), 0, target.id})
  act(monster, skill, target.id)
end

local function run_at(monster, target)
  local STEP = 0.5
  face(monster, target)
  monster.x = monster.x + STEP * math.sin(math.rad(monster.ry))
  monster.z = monster.z + STEP * math.cos(math.rad(monster.ry))
  monster:move{x = monster.x, z = monster.z, ry = monster.ry}
end

-- It leaves alone whoever stays away. But who has been thrown back comes to bite.
local function live(monster)
  while monster.hp > 0 and player.hp > 0 and not looks_on do
    local _, _, distance = way(monster, player)
    if distance <= monster.reach then
      monster.isAngry = false
      cast(monster, monster.skill, player)
      wait(monster.rest)
    else
      if monster.isAngry then run_at(monster, player) end
      wait(0.1)
    end
  end
  if monster.hp > 0 then return end
  wait(4)
  monster:despawn()
end

-- ---- Who fights ----

local function join(who, values)
  for name, value in pairs(values) do who[name] = value end
  fighters[#fighters + 1] = who
end

-- `girth` is the radius of a body. A monster casts its skill at whoever comes within its reach, and then rests. The
-- player joins first.
function let_fight(monster, values)
  join(monster, values)
  start(live, monster)
end

function let_player_fight(values)
  join(player, values)
  on("move", function(who, pose) who.x, who.z, who.ry = pose.x, pose.z, pose.ry end)

  local aim
  on("mark_origin_req", function(skill, x, y, z) aim = {x = x / 100, z = z / 100, ry = 0} end)

  on("cast_spell_to_req", function(skill, x, y, z, face_x, face_y, face_z, count, target)
    player.x, player.z, player.ry = x / 100, z / 100, face_y * 2
    player:call("SelfCastSpellResp", message{0, skill, target})
    if BLOWS[skill] then act(player, skill, target, skill == 1008 and aim) end
  end)
end
