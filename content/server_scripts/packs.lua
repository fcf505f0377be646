-- Ann comes into the camp while some of the world is still on its way to her phone. The chapter of the tour says what
-- happens.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1}, {x = 32, z = 26})
wait_for("action_req")  -- the scene stands

-- A tame one.
function announce_drake(name, x)
  spawn("NPC", {name = name, level = 20, model_id = 1005}, {x = x, z = 31, ry = 180})
end
