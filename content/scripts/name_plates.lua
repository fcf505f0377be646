-- The names over the heads, and below them the hit points of creatures.

local UiRoot = require "ui_root"

local NamePlates = {}

local FOE, FRIEND = {r = 0.93, g = 0.26, b = 0.24, a = 1}, {r = 0.45, g = 0.85, b = 0.35, a = 1}
local COLORS = {[EntityBillboard.BBT_Npc] = FRIEND, [EntityBillboard.BBT_OtherPlayer] = FRIEND}  -- of the bars

local withPanel = UiRoot.Panel("GUI/cn/Panel_Billboard/Panel_Billboard.prefab", "LayerUIBillboard")

local function showHitPoints(plate, id, kind)
  local bar = plate.object:FindChild("Bar_Health")
  bar.active = true
  bar:FindChild("Image_fast"):Get("ImageWrapper").color = COLORS[kind] or FOE
  plate.hitPoints = bar:Get("XHPBar")
  plate.hitPoints:AddHPListener(id)
end

-- Whom the settings hide has no name either. Somebody who has just got his model is hidden a little later, so this waits
-- for the end of the frame.
local plates, isNew = {}, false

function NamePlates.Refresh() isNew = true end

OnLateFrame:Add(function()
  if not isNew then return end
  isNew = false
  for plate, id in pairs(plates) do
    local owner = VornWorld.GetEntity(id)
    plate.object.active = not owner or owner.actorVisible ~= false
  end
end)

-- From now on that entity has its name over it, and a bar if it `hasHitPoints`. `kind` is one of the numbers of
-- EntityBillboard. The plate must be given back.
function NamePlates.Take(entity, name, kind, hasHitPoints)
  local plate, id = {}, entity.id
  withPanel(function(panel)
    if plate.isGivenBack then return end
    local container = panel:FindChild("Container_Billboard")  -- its origin is the lower left corner of the screen
    plate.object = SceneObject.Copy(container:FindChild("Template"), container)
    plate.object.name = "Plate of " .. id  -- not after a player: the phone finds by name who gets its messages
    plate.object:FindChild("Text_Name"):Get("Label").text = name
    plate.object.active = true
    plate.object:Add("EntityBillboard"):SetEntityID(id, kind)
    if hasHitPoints then showHitPoints(plate, id, kind) end
    plates[plate] = id
    NamePlates.Refresh()
  end)
  return plate
end

function NamePlates.GiveBack(plate)
  plate.isGivenBack = true
  plates[plate] = nil
  if not plate.object then return end
  if plate.hitPoints then plate.hitPoints:RemoveHPListener() end
  plate.object:Destroy()
end

return NamePlates
