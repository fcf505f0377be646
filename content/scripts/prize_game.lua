-- The prize game at the fair, a panel with a wheel. ./run fair plays it.

require "components.PrizePanel"

return require("ui_root").Screen("GUI/cn/Panel_Prizes/Panel_Prizes.prefab", "PrizePanel")
