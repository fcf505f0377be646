-- What the shop sells: each kind of thing in each make.

-- The price is in coins. `place` and `scale` are those of the model on the stage, where it stands on its foot.
local Kinds = {
  {name = "owl", price = 80, model = "Equipment/Guard/Owlet.prefab", place = {x = -1.28, y = -2.14, z = 0.17}, scale = 1.7},
  {name = "helmet", price = 60, model = "Equipment/Head/GuardHelmet.prefab", place = {x = 0, y = -2.38, z = 0}, scale = 1.7},
  {name = "hat", price = 25, model = "Equipment/Head/CallerHat.prefab", place = {x = 0, y = -2.72, z = 0}, scale = 1.7},
  {name = "sword", price = 90, model = "Equipment/Weapon/Sword.prefab", place = {x = 0, y = 0.06, z = 0}, scale = 0.9},
  {name = "staff", price = 70, model = "Equipment/Weapon/Staff.prefab", place = {x = 0, y = 0.39, z = 0}, scale = 0.56},
  {name = "cape", price = 40, model = "Equipment/Manteau/Cape.prefab", place = {x = 0, y = -0.17, z = 0}, scale = 0.85},
  {name = "crystal", price = 50, model = "Drops/Crystal.prefab", place = {x = 0, y = 0, z = 0}, scale = 1.6},
  {name = "flask", price = 15, model = "Drops/Flask.prefab", place = {x = 0, y = 0, z = 0}, scale = 1.5},
  {name = "barrel", price = 10, model = "Scenery/Barrel.prefab", place = {x = 0, y = 0, z = 0}, scale = 1},
  {name = "horse", price = 200, model = "Characters/Mount/Horse.prefab", place = {x = 0, y = 0, z = 0}, scale = 0.5},
}
local Makes = {
  {name = "Old", worth = 0.5}, {name = "Plain", worth = 1}, {name = "Lucky", worth = 2}, {name = "Royal", worth = 5},
  {name = "Cursed", worth = 0.2}, {name = "Fine", worth = 1.5}, {name = "Blessed", worth = 3},
  {name = "Stolen", worth = 0.6}, {name = "Painted", worth = 1.2}, {name = "Rare", worth = 4},
}

local goods = {}
for round = 1, #Makes do
  for number, kind in ipairs(Kinds) do
    local make = Makes[(round + number) % #Makes + 1]  -- so that neighbours differ
    goods[#goods + 1] = {name = make.name .. " " .. kind.name, price = math.ceil(kind.price * make.worth), kind = kind}
  end
end
return goods
