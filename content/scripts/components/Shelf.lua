-- The treasures of the player, three to a page.

local Widget = require "components.Widget"
local belongings = require "belongings"
require "components.ShelfList"

local Shelf = class("Shelf", Widget)

local PerPage = 3

function Shelf:Awake()
  self:AddWidget("Mask/Content", "LuaUIList", "ShelfList").component:SetLength(#belongings.treasures, 0)
  self.component.TotalPage = math.ceil(#belongings.treasures / PerPage)
end

function Shelf:OnCurrentPageChanged(page) self:Tell("OnCurrentPageChanged(%d)", page) end
function Shelf:OnRequestPrePage() self:Tell("OnRequestPrePage()") end
function Shelf:OnRequestNextPage() self:Tell("OnRequestNextPage()") end

return Shelf
