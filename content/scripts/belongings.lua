-- What the player has. `icon` is a row of the table "icon_item", and `color` one of the table "color".

local belongings = {}

belongings.coins = 180
belongings.level = 7.6  -- the fraction is the way to the next one

-- In the bag. `worth` is that of one, in coins.
belongings.items = {
  {name = "Red potion", icon = 2, color = 7, count = 12, worth = 15},
  {name = "Brown bread", icon = 7, count = 5, worth = 2},
  {name = "Roast leg", icon = 8, count = 3, worth = 6},
  {name = "Trout", icon = 9, count = 4, worth = 4},
  {name = "Red cap", icon = 10, count = 17, worth = 3},
  {name = "Emerald", icon = 13, count = 2, worth = 240},
  {name = "Healing herb", icon = 11, count = 9, worth = 5},
  {name = "Owl feather", icon = 15, count = 31, worth = 1},
  {name = "Blue potion", icon = 2, color = 10, count = 8, worth = 20},
  {name = "Toad mask", icon = 1002, count = 1, worth = 30},
  {name = "Wolf mask", icon = 1001, count = 1, worth = 45},
  {name = "Ice rune", icon = 203, count = 6, worth = 35},
  {name = "Snare rune", icon = 204, count = 2, worth = 40},
  {name = "Short sword", icon = 4, count = 1, worth = 90},
  {name = "Hunting bow", icon = 5, count = 1, worth = 70},
  {name = "Old letter", icon = 14, count = 1, worth = 1},
  {name = "Cellar key", icon = 12, count = 1, worth = 1},
  {name = "Round shield", icon = 6, count = 1, worth = 60},
  {name = "Gold ring", icon = 3, count = 2, worth = 120},
  {name = "Drake mask", icon = 1005, count = 1, worth = 300},
}

function belongings.CountItems()
  local count = 0
  for _, item in ipairs(belongings.items) do count = count + item.count end
  return count
end

-- On the shelf, three to a page.
belongings.treasures = {
  {name = "Broken bow", icon = 5, isGray = true},
  {name = "New shield", icon = 6, gleams = true},
  {name = "Cursed ring", complexIcon = 2},
  {name = "Slash", icon = 201}, {name = "Whirlwind", icon = 202}, {name = "Ice shard", icon = 203},
  {name = "Wolf", icon = 1001}, {name = "Stone warden", icon = 1004}, {name = "Ember drake", icon = 1005},
}

return belongings
