-- Ann comes into the camp on a feast day. Others stand around her, with their wings and pets. The chapter of the tour
-- says what happens.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1}, {x = 32, z = 25, ry = 180})
wait_for("action_req")

-- Cloth and helmet or hat of each class, and what some wear besides.
local GUARD, FEAST, MAGE = "1:101,0,0;31:102,0,0;11:103,0,0", "1:110,0,0,7,8,9;31:102,0,0;11:103,0,0", "1:301,0,0;31:302,0,0"
local FEATHERS, LEATHER, ICE, OWLET = ";21:901,1,1", ";21:902,0,0", ";21:903,0,0", ";81:801,0,0"
local SWORD_CLASS, MAGE_CLASS = 1, 3
local PUP, TOAD = 1001, 1002

local function looking_south(x, z) return {x = x, z = z, ry = 180} end

local others = {
  {"Ben", MAGE_CLASS, MAGE .. FEATHERS, looking_south(28.5, 24.5), pet = PUP, beside = looking_south(29.6, 23.7)},
  {"Cat", SWORD_CLASS, FEAST .. ICE, looking_south(35.5, 24.5)},
  {"Dan", SWORD_CLASS, GUARD .. LEATHER, looking_south(25, 27)},
  {"Eve", MAGE_CLASS, MAGE .. ICE .. OWLET, looking_south(39, 27), pet = TOAD, beside = looking_south(40.1, 26.2)},
  {"Finn", SWORD_CLASS, FEAST .. FEATHERS, looking_south(29.5, 28.5), pet = TOAD, beside = looking_south(30.6, 27.7),
   isSlow = true},  -- his pet comes before he does
  {"Gwen", MAGE_CLASS, MAGE .. LEATHER, looking_south(34.5, 28.5), pet = PUP, beside = looking_south(33.4, 27.7)},
  {"Hugh", SWORD_CLASS, GUARD .. FEATHERS, looking_south(38.2, 31.5)},
  {"Ida", SWORD_CLASS, FEAST .. LEATHER .. OWLET, looking_south(25.2, 31)},
}

local function bring_pet(other, owner_id)
  return spawn("Pet", {name = other[1] .. "'s pet", level = 5, owner_id = owner_id, model_id = other.pet, speed = 450},
               other.beside)
end

local last = player  -- ids are given in turn
for _, other in ipairs(others) do
  local name, class, look, place = unpack(other)
  if other.isSlow then bring_pet(other, last.id + 2) end
  last = spawn("Avatar", {name = name, level = 12, vocation = class, facade = look, speed = 450}, place)
  if other.pet and not other.isSlow then last = bring_pet(other, last.id) end
end

function send_wolf()
  spawn("Monster", {name = "Wolf", level = 9, cur_hp = 30, max_hp = 30, speed = 600, model_id = 1001, faction_id = 2},
        {x = 37, z = 20})
end
