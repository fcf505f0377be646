-- The login screen: the game's logo over a picture, and how the login goes.

local UiRoot = require "ui_root"

local Login = {}

local withPanel = UiRoot.Panel("GUI/cn/Panel_Login/Panel_Login.prefab", "LayerUIMain", function(panel)
  panel:FindChild("Image_Logo"):Get("XLogoImage"):SetImage()  -- a newer logo, if one has been downloaded
end)

-- Opens the screen in place of the loading screen, unless it is there.
function Login.Show(state)
  Login.isOpen = true
  withPanel(function(panel)
    if not Login.isOpen then return end
    panel:FindChild("Text_State"):Get("TextWrapper").text = state
    ProgressBar.Instance:Close()
  end)
end

function Login.Close()
  if not Login.isOpen then return end
  Login.isOpen = false
  withPanel(function(panel)
    if not Login.isOpen then panel:Destroy() end
  end)
end

return Login
