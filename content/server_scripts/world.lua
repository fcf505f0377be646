-- A new player makes a character, lights a fire and meets a few others.

wait_for("entry")
player = attach("PlayerAccount", {name = "ann", avatars = {}, last_login = server.time()})

local wish = wait_for("create_avatar_req")
player:call("create_avatar_resp", "", {[7] = wish.name})
local avatar = wait_for("choose_avatar_req")

player = attach("Avatar", {name = wish.name, level = 1}, avatar)
player:attach_cell({map_id = 1, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1}, {x = 30, z = 30})
player:move{ry = 90}
wait_for("action_req")

local wolf, guard = spawn_all{
  {"Monster", {name = "Wolf", level = 9, cur_hp = 80, max_hp = 80, speed = 150, model_id = 1001, faction_id = 2},
   {x = 34, z = 30}},
  {"NPC", {name = "Guard", level = 30, model_id = 3001}, {x = 28, z = 28, ry = 180}},
}
wait(1)
wolf:move{x = 32}
wolf:set{cur_hp = 35}
player:set{cur_hp = 280, exp = int64.new("9007199254740993")}
wait(1)
wolf:despawn()
guard:despawn()
wait(1)
spawn("Monster",
      {name = "Old Wolf", level = 12, cur_hp = 200, max_hp = 200, speed = 120, model_id = 1001, faction_id = 2},
      {x = 38, z = 33})
