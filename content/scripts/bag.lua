-- The bag of the player, a panel that scrolls, turns pages and counts. ./run bag goes through it.

local belongings = require "belongings"
require "components.BagPanel"

local Bag = require("ui_root").Screen("GUI/cn/Panel_Bag/Panel_Bag.prefab", "BagPanel")

-- Points at an item of the open bag.
function Bag.Choose(name)
  for index, item in ipairs(belongings.items) do
    if item.name == name then return Bag.content:Choose(index) end
  end
end

return Bag
