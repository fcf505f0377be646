-- A player comes into the world. From then on the chapter of the tour says where the server sends her.

wait_for("entry")
player = attach("PlayerAccount", {name = "ann", avatars = {[7] = "Ann"}})
on("sync_time_req", function() player:call("sync_time_resp", server.time()) end)
wait_for("choose_avatar_req")

player = attach("Avatar", {name = "Ann", level = 12}, 7)
player:attach_cell({map_id = 1, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1}, {x = 32, z = 26})
player:teleport{}
on("action_req", function(action, wood) player:call("action_resp", action, {seconds = wood[2] * 2}) end)
