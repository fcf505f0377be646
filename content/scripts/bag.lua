-- The bag of the player, a panel that scrolls, turns pages and counts. ./run bag goes through it.

local UiRoot = require "ui_root"
local belongings = require "belongings"
require "components.BagPanel"

local Bag = {}

local content  -- the script's object behind the panel

local withPanel = UiRoot.Panel("GUI/cn/Panel_Bag/Panel_Bag.prefab", "LayerUIMain", function(panel)
  content = LuaFacade.AddLuaUIComponent(panel, "LuaUIPanel", "BagPanel")
end)

function Bag.Open()
  withPanel(function(panel)
    LuaFacade.SetCanvasesState(panel, true)
    content:Open()
  end)
end

function Bag.Close()
  withPanel(function(panel)
    LuaFacade.SetCanvasesState(panel, false)
    content:Close()
  end)
end

-- Points at an item of the open bag.
function Bag.Choose(name)
  for index, item in ipairs(belongings.items) do
    if item.name == name then return content:Choose(index) end
  end
end

return Bag
