-- The shop of the camp, a panel with a list. ./run shop goes there.

require "components.ShopPanel"

return require("ui_root").Screen("GUI/cn/Panel_Shop/Panel_Shop.prefab", "ShopPanel")
