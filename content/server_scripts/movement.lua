-- A player comes into the camp, and another one runs about there. The chapter of the tour says when.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1}, {x = 38, z = 23})
wait_for("action_req")

ben = spawn("Avatar", {name = "Ben", level = 14, vocation = 3, cur_hp = 280, max_hp = 280, speed = 550}, {x = 26, z = 21, ry = 90})

-- The server tells ten times a second where he is.
function run_ben()
  for step = 1, 20 do
    ben:move{x = 26 + step * 0.55}
    wait(0.1)
  end
end
