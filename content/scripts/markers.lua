-- What stands over the world: a bubble with the words of whoever speaks, and an arrow to the player's goal.

local UiRoot = require "ui_root"

local Markers = {}

local HEIGHT = 0.7  -- of a bubble over a head, in metres
local SECONDS = 4   -- that words stay

local withPanel = UiRoot.Panel("GUI/cn/Panel_Markers/Panel_Markers.prefab", "LayerUIBillboard")
local function withMarker(name, widget, run)
  withPanel(function(panel) run(panel:FindChild(name):Get(widget)) end)
end

local speaker, rest

-- The words take the place of those before.
function Markers.Say(creature, words)
  local id = creature.id  -- he may be gone once the bubble is there
  speaker, rest = id, SECONDS
  withMarker("Bubble", "EntityBubbleDialog", function(bubble)
    bubble.owner:FindChild("Text"):Get("TextWrapper").text = words
    bubble:Show(id, HEIGHT)
  end)
end

OnLateFrame:Add(function(seconds)
  if not speaker then return end
  rest = rest - seconds
  if rest > 0 and VornWorld.GetEntity(speaker) then return end
  speaker = nil
  withMarker("Bubble", "EntityBubbleDialog", function(bubble) bubble:Hide() end)
end)

local hasGoal = false

-- A place in the world.
function ShowGoal(place)
  hasGoal = true
  withMarker("Goal", "PosPointingArrow", function(arrow) arrow:Show(place) end)
end

function HideGoal()
  if not hasGoal then return end
  hasGoal = false
  withMarker("Goal", "PosPointingArrow", function(arrow) arrow:Hide() end)
end

return Markers
