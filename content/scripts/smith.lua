-- The smith's stall at the fair, a panel with a menu in two levels and two models. ./run fair goes there.

require "components.SmithPanel"

return require("ui_root").Screen("GUI/cn/Panel_Smith/Panel_Smith.prefab", "SmithPanel")
