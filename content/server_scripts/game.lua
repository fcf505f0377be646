-- Ann's evening: she comes into the camp, and fights two wolves in the ring. The chapter of the tour says when.

local CAMP, RING = 1, 3

-- Who is there goes when she leaves. Whoever lives in the next place comes once its scene stands.
local people = {}
local function travel(map, pose)
  for _, person in ipairs(people) do person:despawn() end
  people = {}
  player:teleport(pose)
  player:set{map_id = map}
  wait_for("action_req")
end

local function greet()
  people = {spawn_all{
    {"Avatar", {name = "Ben", level = 14, vocation = 3, cur_hp = 280, max_hp = 280, speed = 550, faction_id = 1},
     {x = 29, z = 27, ry = 160}},
    {"NPC", {name = "Guard", level = 30, model_id = 3001, facade = "1:110,0,0;31:102,0,0;11:103,0,0"},
     {x = 34, z = 27, ry = 190}},
  }}
end

local function come_in()
  enter_world({map_id = CAMP, cur_hp = 600, max_hp = 600, speed = 450, vocation = 1, faction_id = 1},
              {x = 32, z = 22})
  wait_for("action_req")
  greet()
end

function travel_to_camp()
  travel(CAMP, {x = 32, z = 22, ry = 0})
  greet()
end

-- Its body goes by itself.
local function send_wolf(name, hp, x, z)
  local wolf = spawn("Monster",
                     {name = name, level = 9, cur_hp = hp, max_hp = hp, speed = 600, model_id = 1001, faction_id = 2},
                     {x = x, z = z, ry = 150})
  let_fight(wolf, {x = x, z = z, ry = 150, hp = hp, girth = 0.6, attack = 42, skill = 3001, reach = 2.2, rest = 1.2})
end

function travel_to_ring()
  travel(RING, {x = 71, z = 50, ry = 90})
  player.hp = 600
  player:set{cur_hp = 600}
  send_wolf("Wolf", 250, 69, 55)
  send_wolf("Old Wolf", 350, 63, 50)
end

-- After its restart the server no longer knows her.
function restart()
  server.answer("relogin", 1)
  line.cut()
  come_in()
end

-- She goes back to the choice of her characters, before the scene stands.
function leave_halfway()
  for _, person in ipairs(people) do person:despawn() end
  player:set{map_id = RING}
  wait(0.05)
  player = attach("PlayerAccount", {name = "ann", avatars = {}})
end

on("count_req", function(number) player:call("count_resp", number) end)

come_in()
let_player_fight{x = 32, z = 22, ry = 0, hp = 600, girth = 0.5, attack = 91}
