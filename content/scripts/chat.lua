-- The chat of the camp, a panel with lines of any length. ./run fair writes there.

local UiRoot = require "ui_root"
require "components.ChatPanel"

local Chat = {}

local withPanel = UiRoot.Panel("GUI/cn/Panel_Chat/Panel_Chat.prefab", "LayerUIMain", function(panel)
  LuaFacade.AddLuaUIComponent(panel, "LuaUIPanel", "ChatPanel")
end)

function Chat.Open() withPanel(function(panel) LuaFacade.SetCanvasesState(panel, true) end) end
function Chat.Close() withPanel(function(panel) LuaFacade.SetCanvasesState(panel, false) end) end

return Chat
