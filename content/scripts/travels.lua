-- How the player gets about.

local HORSE = {model = 4001, scale = -1}  -- in its own size

local OWN_SPEED = -2  -- also when that changes on the way

-- Straight, or round what stands in the way.
function WalkTo(place)
  VornWorld.Player:Move(place, OWN_SPEED, function(player) print(player.entity.name .. " has arrived.") end, 0)
end

-- As if the player pushed the stick that way: 1 to the right, or forward. Both 0 let go of it.
function PushStick(right, forward)
  LuaGameState.controlStickDirection = {x = right, y = forward}
  LuaGameState.controlStickStrength = (right ~= 0 or forward ~= 0) and 1 or 0
  LuaGameState.controlStickIsDragging = LuaGameState.controlStickStrength > 0
end

function TravelTo(place) VornWorld.Player:Teleport(place) end
function Mount() VornWorld.Player:SetRide(HORSE.model, HORSE.scale) end
function Dismount() VornWorld.Player:SetRide(0, 1) end

-- The player casts a skill while he rides. The cast begins once this returns.
function CSCALL_RIDE_HIDE()
  print("Nobody fights from the saddle.")
  Dismount()
end
