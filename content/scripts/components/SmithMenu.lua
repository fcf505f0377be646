-- The menu of the stall. A tap on a group opens it, and closes the others.

local Widget = require "components.Widget"
local stall = require "stall"
require "components.SmithGroup"
require "components.SmithGood"

local SmithMenu = class("SmithMenu", Widget)

function SmithMenu:Awake()
  local menu = self.component
  menu.luaFItemType, menu.luaSItemType = "SmithGroup", "SmithGood"
  menu:SetGap(4, 0)
  menu:SetOnlyOneFItemExpand(true)
  local lengths = {}
  for index, group in ipairs(stall) do lengths[index] = 1 + #group.goods end  -- with the group's own row
  menu:SetDataList(lengths, 0)
end

function SmithMenu:OnAllItemCreated() self:Tell("OnAllItemCreated()") end

function SmithMenu:OnFirstLevelMenuItemClicked(group)
  self:Tell("OnFirstLevelMenuItemClicked(%s)", group:GetGroup().name)
  local wasOpen = self.component:isExpandFItem(group.component.FIndex)
  for index = 0, #stall - 1 do
    local other = self.component:GetFItem(index)
    other:ShowOpen(other == group and not wasOpen)
  end
end

function SmithMenu:OnSecondLevelMenuItemClicked(row)
  self:Tell("OnSecondLevelMenuItemClicked(%s)", row:GetGood().name)
  self:Choose(row)
end

function SmithMenu:Choose(row)
  if self.chosen then self.chosen:SetChosen(false) end
  self.chosen = row
  row:SetChosen(true)
  self.panel:Choose(row:GetGood())
end

return SmithMenu
