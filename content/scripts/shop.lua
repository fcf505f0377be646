-- The shop of the camp, a panel with a list. ./run shop goes there.

local UiRoot = require "ui_root"
require "components.ShopPanel"

local Shop = {}

local withPanel = UiRoot.Panel("GUI/cn/Panel_Shop/Panel_Shop.prefab", "LayerUIMain")

function Shop.Open()
  withPanel(function(panel)
    if panel:Get("LuaUIPanel") then return LuaFacade.SetCanvasesState(panel, true) end
    LuaFacade.AddLuaUIComponent(panel, "LuaUIPanel", "ShopPanel")
  end)
end

-- It keeps all that the player has entered.
function Shop.Close()
  withPanel(function(panel) LuaFacade.SetCanvasesState(panel, false) end)
end

return Shop
