-- The camp from above. The player walks to where one taps, and her way shows until she is there.

local Widget = require "components.Widget"
local NPC = require "entities.NPC"

local AreaMap = class("AreaMap", Widget)

local West, South, East, North = 2, 6, 66, 58  -- what it shows of the world, in metres
local Width, Height = 640, 520                 -- its own size, in units of the panel

local function toMap(place)
  return {x = (place.x - West) * Width / (East - West), y = (place.z - South) * Height / (North - South)}
end

function AreaMap:Awake()
  self.way = self:Part("Way"):Get("XMapPathPoint")
  self.way:SetBasicPara(East, North, West, South, Width, Height)
  self:Connect("Place_Gate", "Place_Waystone")
end

-- Draws the line between two parts.
function AreaMap:Connect(from, to)
  local start, goal = self:Part(from).transform.anchoredPosition, self:Part(to).transform.anchoredPosition
  self:Part("Line"):Get("XUILine"):ConnectByTwoVertice(start.x, start.y, goal.x, goal.y)
end

function AreaMap:MarkPeople()
  for _, mark in ipairs(self.marks or {}) do mark:Destroy() end
  self.marks = {}
  for _, npc in pairs(NPC.inSight) do
    local mark = SceneObject.Copy(self:Part("Image_Person"), self.object)
    mark.active, mark.transform.anchoredPosition = true, toMap(npc.entity.position)
    self.marks[#self.marks + 1] = mark
  end
end

function AreaMap:MarkPlayer()
  local player = VornWorld.Player
  if player then self:Part("Image_You").transform.anchoredPosition = toMap(player.position) end
end

-- Where a pixel of the screen lies on the map.
function AreaMap:Find(pixel, camera)
  local corners = self.object.transform:GetWorldCorners()  -- from the lower left one clockwise
  local from, to = camera:WorldToScreen(corners[1]), camera:WorldToScreen(corners[3])
  return math.floor((pixel.x - from.x) * Width / (to.x - from.x)),
         math.floor((pixel.y - from.y) * Height / (to.y - from.y))
end

function AreaMap:OnPointerDown(pointer) self.way:FindPath(self:Find(pointer.position, pointer.pressCamera)) end
function AreaMap:OnPointerUp() end

return AreaMap
