-- The chat of the camp, a panel with lines of any length. ./run fair writes there.

require "components.ChatPanel"

return require("ui_root").Screen("GUI/cn/Panel_Chat/Panel_Chat.prefab", "ChatPanel")
