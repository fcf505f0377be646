-- The shop of the camp, a panel with a list. ./run shop goes there.

local UiRoot = require "ui_root"
require "components.ShopPanel"

local Shop = {}

local withPanel = UiRoot.Panel("GUI/cn/Panel_Shop/Panel_Shop.prefab", "LayerUIMain", function(panel)
  LuaFacade.AddLuaUIComponent(panel, "LuaUIPanel", "ShopPanel")
end)

-- A closed panel keeps all that the player has entered.
local function show(isOpen)
  withPanel(function(panel) LuaFacade.SetCanvasesState(panel, isOpen) end)
end

function Shop.Open() show(true) end
function Shop.Close() show(false) end

return Shop
