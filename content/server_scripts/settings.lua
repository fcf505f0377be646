-- Ann comes into the camp on a feast day. Others stand around her, with their wings and pets. The chapter of the tour
-- says what happens.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1}, {x = 32, z = 25, ry = 180})
wait_for("action_req")

-- By their places in the look: cloth, head, cape, weapon, wings and owlet.
local GUARD, FEAST, MAGE = "1:101,0,0;31:102,0,0;11:103,0,0", "1:110,0,0,7,8,9;31:102,0,0;11:103,0,0", "1:301,0,0;31:302,0,0"
local FEATHERS, LEATHER, ICE, OWLET = ";21:901,1,1", ";21:902,0,0", ";21:903,0,0", ";81:801,0,0"
local PUP, TOAD = 1001, 1002

local others = {
  {"Ben", 3, MAGE .. FEATHERS, x = 28.5, z = 24.5, pet = PUP},
  {"Cat", 1, FEAST .. ICE, x = 35.5, z = 24.5},
  {"Dan", 1, GUARD .. LEATHER, x = 25, z = 27},
  {"Eve", 3, MAGE .. ICE .. OWLET, x = 39, z = 27, pet = TOAD},
  {"Finn", 1, FEAST .. FEATHERS, x = 29.5, z = 28.5, pet = TOAD},
  {"Gwen", 3, MAGE .. LEATHER, x = 34.5, z = 28.5, pet = PUP, left = true},
  {"Hugh", 1, GUARD .. FEATHERS, x = 38.2, z = 31.5},
  {"Ida", 1, FEAST .. LEATHER .. OWLET, x = 25.2, z = 31},
}
local arrivals = {}
for _, who in ipairs(others) do
  arrivals[#arrivals + 1] = {"Avatar", {name = who[1], vocation = who[2], facade = who[3], speed = 450},
                             {x = who.x, z = who.z, ry = 180}}
end
local players = {spawn_all(arrivals)}
for i, who in ipairs(others) do
  if who.pet then
    spawn("Pet", {name = who[1] .. "'s pet", owner_id = players[i].id, model_id = who.pet, speed = 450},
          {x = who.x + 1.1, z = who.z - 0.8, ry = 180})
  end
end
