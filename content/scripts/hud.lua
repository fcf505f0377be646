-- What one sees all the time while one plays. ./run hud shows it.

local HudPanel = require "components.HudPanel"

local Hud = require("ui_root").Screen("GUI/cn/Panel_Hud/Panel_Hud.prefab", "HudPanel")

-- Also before it is open.
function Hud.ShowSkills(isOn)
  HudPanel.hasSkills = isOn
  if Hud.content then Hud.content:ShowSkills() end
end

return Hud
