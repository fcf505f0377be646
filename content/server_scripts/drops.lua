-- A player meets a wolf beside the fire. The chapter of the tour says when it dies, and when she takes what it
-- has dropped.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 600, vocation = 1}, {x = 28.8, z = 30.2, ry = 50})

local place = {x = 32, z = 33, ry = 200}
wolf = spawn("Monster", {name = "Wolf", level = 9, cur_hp = 80, max_hp = 80, speed = 150, model_id = 1001, faction_id = 2},
             place)

function kill_wolf()
  wolf:set{cur_hp = 0}
  wait(0.5)
  drop_items()
end

function drop_items()
  items = {spawn_all{
    {"DropItem", {name = "Purse", model_id = 10}, place},
    {"DropItem", {name = "Flask", model_id = 11}, place},
    {"DropItem", {name = "Frost Crystal", model_id = 12, effect_id = 20}, place},
  }}
end

function take_items()
  for _, item in ipairs(items) do item:set{taken_by = player.id} end
end
