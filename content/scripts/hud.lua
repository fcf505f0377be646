-- What one sees all the time while one plays. ./run hud shows it.

local HudPanel = require "components.HudPanel"

local Hud = require("ui_root").Screen("GUI/cn/Panel_Hud/Panel_Hud.prefab", "HudPanel", "LayerUIMain/BelowWindows")

-- Also before it is open.
function Hud.ShowSkills(isOn)
  HudPanel.hasSkills = isOn
  if Hud.content then Hud.content:ShowSkills() end
end

-- With the player, whom the warning watches. The next player needs a panel of his own.
function Hud.Remove()
  if Hud.content then Hud.content.object:Destroy() end
  Hud.content = nil
end

return Hud
