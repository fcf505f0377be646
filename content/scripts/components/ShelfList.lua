-- All pages of the shelf, as one row.

local Widget = require "components.Widget"
require "components.Treasure"

local ShelfList = class("ShelfList", Widget)

function ShelfList:Awake()
  self.component.luaItemType = "Treasure"
  self.component:SetDirection(LuaUIListDirection.LeftToRight, -1, 1)  -- one row, without end
end

function ShelfList:OnAllItemCreated() end
function ShelfList:OnItemClicked(treasure) end

return ShelfList
