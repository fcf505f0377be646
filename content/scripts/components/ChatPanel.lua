-- The panel of the chat. Its layout brings the emoji and the player's own lines; the script shows everybody's.

local Widget = require "components.Widget"
require "components.ChatList"

local ChatPanel = class("ChatPanel", Widget)

local SmallEmoji, LargeEmoji = "size=20", "size=28"

function ChatPanel:Awake()
  self.list = self:AddWidget("Window_Camp/Scroll_Lines/View/Lines", "LuaUIComplexList", "ChatList")
  -- This hears of a tap before the layout does, which then empties the field.
  self.component:AddClick(self:Part("Window_Own/Button_Send"), function() self:Send() end)
end

function ChatPanel:Send()
  local text = self:Part("Window_Own/Input"):Get("InputFieldWrapper").text
  if text ~= "" then self.list:Add({who = "Me", text = text:gsub(SmallEmoji, LargeEmoji)}) end
end

return ChatPanel
