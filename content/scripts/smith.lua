-- The smith's stall at the fair, a panel with a menu in two levels and two models. ./run fair goes there.

local UiRoot = require "ui_root"
require "components.SmithPanel"

local Smith = {}

local withPanel = UiRoot.Panel("GUI/cn/Panel_Smith/Panel_Smith.prefab", "LayerUIMain", function(panel)
  LuaFacade.AddLuaUIComponent(panel, "LuaUIPanel", "SmithPanel")
end)

function Smith.Open() withPanel(function(panel) LuaFacade.SetCanvasesState(panel, true) end) end
function Smith.Close() withPanel(function(panel) LuaFacade.SetCanvasesState(panel, false) end) end

return Smith
