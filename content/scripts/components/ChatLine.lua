-- Something that somebody has said.

local Widget = require "components.Widget"
local lines = require "chat_lines"

local ChatLine = class("ChatLine", Widget)

local Margin = 46  -- around the text, with the speaker's name

function ChatLine:__belonglist__(list) end

function ChatLine:__refresh__()
  local line = lines[self.component.Index + 1]
  self:SetText("Container_content/Text_Name", line.who)
  self:SetText("Container_content/Text_Line", line.text)
  Layout.Rebuild(self:Part("Container_content"))
  local size = self.object.transform.sizeDelta
  size.y = self:Part("Container_content/Text_Line").transform.rect.height + Margin
  self.object.transform.sizeDelta = size
end

return ChatLine
