-- All that has been said, each line as high as it needs to be.

local Widget = require "components.Widget"
local lines = require "chat_lines"
require "components.ChatLine"

local ChatList = class("ChatList", Widget)

function ChatList:Awake()
  local list = self.component
  list.luaItemType = "ChatLine"
  list:SetDirection(LuaUIListDirection.TopToDown, 1, -1)  -- one column, without end
  list:SetGap(8, 0)
  list:SetLength(#lines, 0)
end

function ChatList:Add(line)
  lines[#lines + 1] = line
  self.component:AddItems(1, false)
  self.component:RefreshAllDirtyItem()  -- so that it has its height before the list places it
  self:Arrange()
end

function ChatList:Arrange()
  self.component:DoLayout()
  self.component:MoveToBottom()
end

function ChatList:OnAllItemCreated()
  self:Tell("OnAllItemCreated()")
  self:Arrange()
end

function ChatList:OnItemClicked(line) end

return ChatList
