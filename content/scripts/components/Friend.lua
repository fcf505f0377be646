-- A friend of the player.

local Widget = require "components.Widget"
local people = require "people"

local Friend = class("Friend", Widget)

function Friend:__belonglist__(list) end

function Friend:__refresh__()
  local friend = people.friends[self.component.Index + 1]
  self:SetText("Container_content/Text_Name", friend.name)
  self:SetText("Container_content/Text_Line", friend.line)
  self:SetPortrait("Container_content/Photo", friend)
end

return Friend
