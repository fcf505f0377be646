-- The shop of the camp. ./run shop goes there.

local UiRoot = require "ui_root"
require "components.ShopPanel"

local Shop = {}

local withPanel = UiRoot.Panel("GUI/cn/Panel_Shop/Panel_Shop.prefab", "LayerUIMain")

function Shop.Open()
  withPanel(function(panel) LuaFacade.AddLuaUIComponent(panel, "LuaUIPanel", "ShopPanel") end)
end

-- Hidden it keeps all that the player has entered.
function Shop.SetVisible(isVisible)
  withPanel(function(panel) LuaFacade.SetCanvasesState(panel, isVisible) end)
end

return Shop
