-- Whom the player knows. `id` names somebody on all servers, and with that his portrait; the icon, a row of the
-- table "icon_item", stands in for one.

local people = {}

people.me = {id = "1-ann", name = "Ann", icon = 101, isPlayer = true}

people.friends = {
  {id = "1-ben", name = "Ben", icon = 101, line = "My horse is faster."},
  {id = "1-cora", name = "Cora", icon = 102, line = "Who has my staff?"},
}

return people
