-- A player comes into the camp, where two friends stand.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 600, vocation = 1}, {x = 32, z = 26})
wait_for("action_req")  -- the scene stands

spawn_all{
  {"Avatar", {name = "Ben", level = 14, vocation = 1, cur_hp = 280, max_hp = 280, speed = 550},
   {x = 30, z = 30, ry = 160}},
  {"Avatar", {name = "Cora", level = 11, vocation = 3, cur_hp = 210, max_hp = 210, speed = 550},
   {x = 33.7, z = 30, ry = 200}},
}
