-- The wheel of skills, the button of the bag, the warning that the player's life runs low, and the label of automatic
-- combat.

local Widget = require "components.Widget"

local HudPanel = class("HudPanel", Widget)

local FirstButton = 2
local Icons = {201, 202, 206, 207, 208, 209, 203, 204}  -- of the buttons; rows of the table "icon_item"

HudPanel.hasSkills = true  -- nobody casts where it is safe

function HudPanel:Awake()
  self:Part("Warning"):Add("XLowHPContainer")  -- watches the player who is there now
  for index, icon in ipairs(Icons) do
    local button = FirstButton + index - 1
    self:SetIcon(("Wheel/Container_Skills/Container_Skill%d/Container_Icon"):format(button), icon, {})
  end
  self.component:AddClick(self:Part("Button_Bag"), function() require("bag").Open() end)
end

function HudPanel:Open() self:ShowSkills() end
function HudPanel:ShowSkills() self:Part("Wheel").active = self.hasSkills end

function HudPanel:ShowAutoCombat(isOn)
  local label = self:Part("Label_Auto")
  label.active = isOn
  if isOn then label:Get("XAutoCombat"):StartAnimation() end
end

return HudPanel
