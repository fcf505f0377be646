-- The prize game at the fair, a panel with a wheel. ./run fair plays it.

local UiRoot = require "ui_root"
require "components.PrizePanel"

local PrizeGame = {}

local content  -- the script's object behind the panel

local withPanel = UiRoot.Panel("GUI/cn/Panel_Prizes/Panel_Prizes.prefab", "LayerUIMain", function(panel)
  content = LuaFacade.AddLuaUIComponent(panel, "LuaUIPanel", "PrizePanel")
end)

function PrizeGame.Open()
  withPanel(function(panel)
    LuaFacade.SetCanvasesState(panel, true)
    content.strip:OnContinue()
  end)
end

function PrizeGame.Close()
  withPanel(function(panel)
    LuaFacade.SetCanvasesState(panel, false)
    content.strip:OnStop()
  end)
end

return PrizeGame
