-- Something that somebody has said.

local Widget = require "components.Widget"
local lines = require "chat_lines"

local ChatLine = class("ChatLine", Widget)

local Margin = 46  -- around the text, with the speaker's name

-- Of the marks in what somebody has written only those of emoji count. An empty pair of marks behind its bracket makes
-- letters of any other.
local function keepOnlyEmoji(text)
  return (text:gsub("<", "<<b></b>"):gsub("<<b></b>(quad name=[%w_]+ size=28 width=1 />)", "<%1"))
end

function ChatLine:__belonglist__(list) end

function ChatLine:__refresh__()
  local line = lines[self.component.Index + 1]
  self:SetText("Container_content/Text_Name", line.who)
  self:SetText("Container_content/Text_Line", keepOnlyEmoji(line.text))
  Layout.Rebuild(self:Part("Container_content"))
  local size = self.object.transform.sizeDelta
  size.y = self:Part("Container_content/Text_Line").transform.rect.height + Margin
  self.object.transform.sizeDelta = size
end

return ChatLine
