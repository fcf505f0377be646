-- A player comes into the world. From then on the chapter of the tour says where the server sends her.

enter_world({map_id = 1, cur_hp = 300, max_hp = 300, speed = 600, vocation = 1}, {x = 32, z = 26})
