-- A developer tries the game in the camp, and a wolf watches him. The server does what he asks for.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1}, {x = 32, z = 25, ry = 180})
wait_for("action_req")

spawn("Monster", {name = "Wolf", level = 9, cur_hp = 80, max_hp = 80, speed = 150, model_id = 1001, faction_id = 2},
      {x = 34.5, z = 25.5, ry = 200})

on("gm_command_req", function(_, command)  -- "1,@exp 50"
  local points = command:match("^1,@exp (%d+)$")
  if points then player:set{exp = tonumber(points)} end
end)
