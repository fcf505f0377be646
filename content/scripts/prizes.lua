-- The prizes of the fair. `icon` is a row of the table "icon_item".

local prizes = {}

-- On the wheel, in its order.
prizes.onWheel = {
  {name = "Red potion", icon = 2, points = 20}, {name = "Gold ring", icon = 3, points = 120},
  {name = "Short sword", icon = 4, points = 90}, {name = "Roast leg", icon = 8, points = 10},
  {name = "Round shield", icon = 6, points = 60}, {name = "Trout", icon = 9, points = 10},
  {name = "Emerald", icon = 13, points = 240}, {name = "Hunting bow", icon = 5, points = 70},
}

-- What glides by, as icons.
prizes.others = {11, 15, 7, 14, 12, 10, 1, 13, 2, 5, 6}

-- Who has won before, and what; the last one first.
prizes.winners = {}
prizes.winnersPerPage = 6
local Names = {"Ann", "Ben", "Cora", "Dirk", "Edda", "Falk", "Gerda"}
for number = 100, 1, -1 do
  local name, prize = Names[number % #Names + 1], prizes.onWheel[number * 3 % #prizes.onWheel + 1]
  prizes.winners[#prizes.winners + 1] = {number = number, name = name, prize = prize}
end

return prizes
