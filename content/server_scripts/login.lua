-- For the scripts of whole games, which run after this one.

local function answer(call, ...) if player then player:call(call, ...) end end

on("sync_time_req", function() answer("sync_time_resp", server.time()) end)

-- When she lights a fire, it burns.
on("action_req", function(action, wood) answer("action_resp", action, {seconds = wood[2] * 2}) end)

-- The player logs in, and her character comes into the world.
function enter_world(attributes, pose)
  wait_for("entry")
  player = attach("PlayerAccount", {name = "ann", avatars = {[7] = "Ann"}})
  wait_for("choose_avatar_req")

  player = attach("Avatar", {name = "Ann", level = 12}, 7)
  player:attach_cell(attributes, pose)
  player:teleport{}
end
