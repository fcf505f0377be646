-- The map of the camp.

require "components.MapPanel"

return require("ui_root").Screen("GUI/cn/Panel_Map/Panel_Map.prefab", "MapPanel")
