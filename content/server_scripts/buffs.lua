-- A player comes into the ring, where players fight each other. A wolf and a boss are there, and two players of
-- another side. The chapter of the tour says what happens to them.

enter_world({map_id = 3, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1, faction_id = 1}, {x = 70, z = 50})
wait_for("action_req")

wolf, warden = spawn_all{
  {"Monster", {name = "Wolf", level = 9, cur_hp = 80, max_hp = 80, speed = 150, model_id = 1001, faction_id = 2},
   {x = 74, z = 55, ry = 215}},
  {"Monster", {name = "Warden", level = 20, cur_hp = 900, max_hp = 900, speed = 100, model_id = 1004, faction_id = 2},
   {x = 66, z = 55.5, ry = 160}},
}

function let_enemies_come()
  rick, eve = spawn_all{
    {"Avatar", {name = "Rick", level = 12, vocation = 1, cur_hp = 250, max_hp = 250, speed = 450, faction_id = 3},
     {x = 77, z = 53, ry = 240}},
    {"Avatar", {name = "Eve", level = 15, vocation = 3, cur_hp = 260, max_hp = 260, speed = 450, faction_id = 3},
     {x = 79, z = 50, ry = 270}},
  }
end

-- The message by which somebody gets a buff, for so many milliseconds; without a time, it ends.
function tell_buff(who, buff, time)
  player:call("AddBuffResp", pb.write{
    {1, "int", who.id}, {2, "int", buff}, {3, "int", time and 1 or 0}, {4, "int", time or 0}})
end
