-- A new player makes a character, lights a fire and meets a few others.

local clock = on("sync_time_req", function() player:call("sync_time_resp", server.time()) end)

wait_for("entry")
player = attach("PlayerAccount", {name = "Ann's account", avatars = {}, last_login = server.time()})
local wish = wait_for("create_avatar_req")
player:call("create_avatar_resp", "", {[7] = wish.name})
wait_for("choose_avatar_req")
