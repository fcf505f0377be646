-- How the player gets about.

local HORSE = {model = 4001, scale = -1}  -- in its own size

function TravelTo(place) VornWorld.Player:Teleport(place) end
function Mount() VornWorld.Player:SetRide(HORSE.model, HORSE.scale) end
function Dismount() VornWorld.Player:SetRide(0, 1) end
