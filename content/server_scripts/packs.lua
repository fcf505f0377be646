-- Ann comes into the camp while some of the world is still on its way to her phone. The chapter of the tour says what
-- happens.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1}, {x = 32, z = 26})
wait_for("action_req")  -- the scene stands

function announce_drake(name, x)
  spawn("Monster", {name = name, level = 20, cur_hp = 350, max_hp = 350, speed = 250, model_id = 1005, faction_id = 2},
        {x = x, z = 32, ry = 180})
end
announce_drake("Old Drake", 29)
