-- The small panel that tells a player why nobody is there any more.

return require("ui_root").Notice("GUI/cn/Panel_LostLine/Panel_LostLine.prefab")
