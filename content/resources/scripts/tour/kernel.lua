-- The scripts' side of the tour's chapter "kernel".

local bell = SceneObject.Find("Lantern(Clone)"):Add("Bell")

bell:AddRung(function(text)
  print("I hear the bell: " .. text)
end)

function RingOnceMore()
  print("Is the bell alive? " .. tostring(bell:IsAlive()))
  bell:Ring("anybody there?")
end
