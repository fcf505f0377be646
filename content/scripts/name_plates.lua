-- The names over the heads.

local UiRoot = require "ui_root"

local NamePlates = {}

local withPanel = UiRoot.Panel("GUI/cn/Panel_Billboard/Panel_Billboard.prefab", "LayerUIBillboard")

-- From now on that entity has its name over it. `kind` is one of the numbers of EntityBillboard. The plate
-- must be given back.
function NamePlates.Take(entity, name, kind)
  local plate = {}
  withPanel(function(panel)
    if plate.isGivenBack then return end
    local container = panel:FindChild("Container_Billboard")  -- its origin is the lower left corner of the screen
    plate.object = SceneObject.Copy(container:FindChild("Template"), container)
    plate.object.name = name
    plate.object:Get("Label").text = name
    plate.object.active = true
    plate.object:Add("EntityBillboard"):SetEntityID(entity.id, kind)
  end)
  return plate
end

function NamePlates.GiveBack(plate)
  plate.isGivenBack = true
  if plate.object then plate.object:Destroy() end
end

return NamePlates
