-- Ann fights a wolf and a drake in the ring. The chapter of the tour says what she does.

enter_world({map_id = 3, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1, faction_id = 1}, {x = 71, z = 50, ry = 90})
wait_for("action_req")

wolf, drake = spawn_all{
  {"Monster", {name = "Wolf", level = 9, cur_hp = 400, max_hp = 400, speed = 600, model_id = 1001, faction_id = 2},
   {x = 80, z = 50, ry = 60}},
  {"Monster", {name = "Drake", level = 15, cur_hp = 350, max_hp = 350, speed = 250, model_id = 1005, faction_id = 2},
   {x = 64, z = 58, ry = 180}},
}

let_player_fight{x = 71, z = 50, ry = 90, hp = 300, girth = 0.5, attack = 91}
let_fight(wolf, {x = 80, z = 50, ry = 60, hp = 400, girth = 0.6, attack = 42, skill = 3001, reach = 2.2, rest = 2.5})
let_fight(drake, {x = 64, z = 58, ry = 180, hp = 350, girth = 2.5, attack = 44, skill = 3002, reach = 7.5, rest = 4})
