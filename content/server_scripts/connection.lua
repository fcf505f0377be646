-- A player counts aloud and loses the line for a while. Meanwhile a wolf runs away.

wait_for("entry")
player = attach("PlayerAccount", {name = "ann", avatars = {[7] = "Ann"}})
wait_for("choose_avatar_req")
player:call("choose_avatar_resp", 0)

player = attach("Avatar", {name = "Ann", level = 12, exp = 4200}, 7)
player:attach_cell({map_id = 1, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1}, {x = 30, z = 30, ry = 90})
local wolf, guard = spawn_all{
  {"Monster", {name = "Wolf", level = 9, cur_hp = 80, max_hp = 80, model_id = 1001, faction_id = 2}, {x = 34, z = 30}},
  {"NPC", {name = "Guard", level = 30, model_id = 3001}, {x = 28, z = 28, ry = 180}},
}

local number = wait_for("count_req")
wait(0.5)
print("The server cuts the line in the middle of its answer, and refuses connections.")
player:call("count_resp", number)
line.cut(5)
server.listen(false)

-- The client takes half a minute to notice, and its first two attempts to come back fail.
on("count_req", function(number) player:call("count_resp", number) end)
wait(20)
wolf:despawn()
guard:move{x = 31}
player:set{cur_hp = 250}
wait(20)
print("The server takes connections again.")
server.listen(true)
