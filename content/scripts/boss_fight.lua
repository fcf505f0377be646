-- What one sees of a fight with a boss: how he is, and how the player is. ./run fair fights one.

local UiRoot = require "ui_root"
require "components.FightPanel"

local BossFight = {}

local content  -- the script's object behind the panel

local withPanel = UiRoot.Panel("GUI/cn/Panel_Fight/Panel_Fight.prefab", "LayerUIMain", function(panel)
  content = LuaFacade.AddLuaUIComponent(panel, "LuaUIPanel", "FightPanel")
end)

function BossFight.Open()
  withPanel(function(panel)
    LuaFacade.SetCanvasesState(panel, true)
    content:Open()
  end)
end

function BossFight.Close()
  withPanel(function(panel)
    content:Close()
    LuaFacade.SetCanvasesState(panel, false)
  end)
end

-- In hit points.
function BossFight.HitBoss(damage) content:HitBoss(damage) end
function BossFight.HitPlayer(damage) content:HitPlayer(damage) end

return BossFight
