-- What takes the player some time, until a blow breaks it off.

local function breakOff(field, told)
  VornWorld.Player[field] = false
  print(told)
end

function PickHerbs()
  VornWorld.Player.isCollectSing = true
  print("You pick herbs.")
end
function CSCALL_BREAK_COLLECT_SING() breakOff("isCollectSing", "You drop the herbs.") end

function CSCALL_BREAK_TELEPORT_SING() breakOff("isTeleportSing", "You don't get away.") end
