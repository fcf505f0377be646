-- A player comes to the gate of the camp. A guard stands at the other side of the fire. The chapter of the tour says
-- what happens to her.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 600, vocation = 1}, {x = 32, z = 20.5})
wait_for("action_req")

spawn("NPC", {name = "Guard", level = 30, model_id = 3001, facade = "1:110,0,0;31:102,0,0;11:103,0,0"},
      {x = 30.2, z = 39.8, ry = 165})
