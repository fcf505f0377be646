-- The login screen: the game's logo over a picture, and how the login goes. It takes the place of the loading screen.

return require("ui_root").Notice("GUI/cn/Panel_Login/Panel_Login.prefab", function(panel)
  panel:FindChild("Image_Logo"):Get("XLogoImage"):SetImage()  -- a newer logo, if one has been downloaded
  ProgressBar.Instance:Close()
end)
