-- The prize game at the fair, a panel with a wheel. ./run fair plays it.

local UiRoot = require "ui_root"
require "components.PrizePanel"

local PrizeGame = {}

local withPanel = UiRoot.Panel("GUI/cn/Panel_Prizes/Panel_Prizes.prefab", "LayerUIMain", function(panel)
  LuaFacade.AddLuaUIComponent(panel, "LuaUIPanel", "PrizePanel")
end)

local function show(isOpen)
  withPanel(function(panel) LuaFacade.SetCanvasesState(panel, isOpen) end)
end

function PrizeGame.Open() show(true) end
function PrizeGame.Close() show(false) end

return PrizeGame
