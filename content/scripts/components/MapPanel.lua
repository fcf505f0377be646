-- The window around the map.

local Widget = require "components.Widget"
require "components.AreaMap"

local MapPanel = class("MapPanel", Widget)

function MapPanel:Awake()
  self.map = self:AddWidget("Window/Map", "LuaUIPointable", "AreaMap")
  self.component:AddClick(self:Part("Window/Button_Close"), function() require("area_map").Close() end)
  self.follow = function() self.map:MarkPlayer() end
end

function MapPanel:Open()
  self.map:MarkPeople()
  OnLateFrame:Add(self.follow)
end
function MapPanel:Close() OnLateFrame:Remove(self.follow) end

return MapPanel
