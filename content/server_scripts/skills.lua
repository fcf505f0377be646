-- A player comes into the ring. A wolf is in reach of her sword, and a friend stands farther off. The chapter of
-- the tour says what happens.

enter_world({map_id = 3, cur_hp = 300, max_hp = 300, speed = 450, vocation = 1, faction_id = 1}, {x = 70, z = 50})
wait_for("action_req")

wolf, ben = spawn_all{
  {"Monster", {name = "Wolf", level = 9, cur_hp = 80, max_hp = 80, speed = 150, model_id = 1001, faction_id = 2},
   {x = 72, z = 51.5, ry = 230}},
  {"Avatar", {name = "Ben", level = 14, vocation = 3, cur_hp = 280, max_hp = 280, speed = 450, faction_id = 1},
   {x = 70, z = 57, ry = 90}},
}

-- Each cast is accepted, at the target that the player has chosen.
on("cast_spell_to_req", function(skill, x, y, z, face_x, face_y, face_z, count, target)
  player:call("SelfCastSpellResp", pb.write{{1, "int", 0}, {2, "int", skill}, {3, "int", target}})
end)

-- Others see it. The place is in centimetres, the face in steps of 2 degrees.
function let_ben_cast(skill, target)
  player:call("OtherCastSpellResp", pb.write{
    {1, "int", ben.id}, {2, "int", skill}, {3, "int", 7000}, {4, "int", 0}, {5, "int", 5700},
    {6, "int", 0}, {7, "int", 45}, {8, "int", 0}, {9, "int", target.id}})
end
