-- A player comes into the camp, where she looks through her bag among others.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 600, vocation = 1}, {x = 32, z = 26})
wait_for("action_req")  -- the scene stands

spawn_all{
  {"Avatar", {name = "Ben", level = 14, vocation = 3, cur_hp = 280, max_hp = 280, speed = 550},
   {x = 30, z = 30, ry = 160}},
  {"Monster", {name = "Wolf", level = 9, cur_hp = 80, max_hp = 80, speed = 150, model_id = 1001, faction_id = 2},
   {x = 33.7, z = 28, ry = 200}},
  {"NPC", {name = "Guard", level = 30, model_id = 3001, facade = "1:110,0,0;31:102,0,0;11:103,0,0"},
   {x = 33.5, z = 34, ry = 190}},
}
