-- The login screen: the game's logo over a picture, and how the login goes.

local Login = {}

local screen = require("ui_root").Notice("GUI/cn/Panel_Login/Panel_Login.prefab", function(panel)
  panel:FindChild("Image_Logo"):Get("XLogoImage"):SetImage()  -- a newer logo, if one has been downloaded
end)

-- Opens the screen in place of the loading screen, unless it is there.
function Login.Show(state)
  screen.Show(function(panel)
    panel:FindChild("Text_State"):Get("TextWrapper").text = state
    ProgressBar.Instance:Close()
  end)
end

Login.Close = screen.Close

return Login
