-- What one sees of a fight with a boss: how he is, and how the player is. ./run fair fights one.

require "components.FightPanel"

return require("ui_root").Screen("GUI/cn/Panel_Fight/Panel_Fight.prefab", "FightPanel")
