-- What lies over the whole picture.

local Flash = {from = 1, to = 0, seconds = 0.6}  -- how white all is, from 0 to 1

function ShowFlash() LuaFacade.PlayScreenWhite(Flash.from, Flash.to, Flash.seconds) end

-- Around loading. It takes half a second to close and a second to open.
function CloseBlur() LuaFacade.SetLoadingEffect(true) end
function OpenBlur() LuaFacade.SetLoadingEffect(false) end

-- Before a screen that shows a character: how far away the camera is, how steep, and what it looks at.
local Preview = {distance = 5, pitch = -1.5, height = 1, right = 0}

function PreviewRole(camera, place)
  LuaFacade.SetRolePreviewCamera(camera, place)
  LuaFacade.SetRolePreviewCameraArgs(Preview.distance, Preview.pitch, Preview.height, Preview.right)
end
