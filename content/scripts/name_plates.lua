-- The names over the heads.

local NamePlates = {}

local PANEL = "GUI/cn/Panel_Billboard/Panel_Billboard.prefab"

local container  -- its origin is the lower left corner of the screen
local waiting = {}  -- what is to be done once that is there

local function withContainer(run)
  if container then return run() end
  waiting[#waiting + 1] = run
  if #waiting > 1 then return end
  LuaFacade.GetGameObject(PANEL, function(panel)
    panel:Persist()
    container = panel:FindChild("Container_Billboard")
    for _, run in ipairs(waiting) do run() end
    waiting = {}
  end)
end

-- From now on that entity has its name over it. `kind` is one of the numbers of EntityBillboard. The plate
-- must be given back.
function NamePlates.Take(entity, name, kind)
  local plate = {}
  withContainer(function()
    if plate.isGivenBack then return end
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
