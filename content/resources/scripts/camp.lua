-- The first script: it hangs a lantern over the gate of the camp and keeps it turning.

local DEGREES_PER_SECOND = 45

print(BuiltIn.Text("greeting"))

local gate = SceneObject.Find("Camp/Gate")
local lantern = SceneObject.Copy(BuiltIn.Template("lantern"), gate)
local place = lantern.transform.position
print(("%s hangs over the %s at (%.1f, %.1f, %.1f)."):format(lantern.name, gate.name, place.x, place.y, place.z))

local function turn(seconds)
  if not lantern:IsAlive() then
    print("The lantern is gone.")
    OnFrame:Remove(turn)
    return
  end
  lantern.transform:Rotate({x = 0, y = DEGREES_PER_SECOND * seconds, z = 0})
end

OnFrame:Add(turn)

function OnQuit()
  print("Good night.")
end
