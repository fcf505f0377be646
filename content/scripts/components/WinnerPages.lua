-- The pages with all who have won before.

local Widget = require "components.Widget"
local prizes = require "prizes"
require "components.WinnerList"

local WinnerPages = class("WinnerPages", Widget)

function WinnerPages:Awake()
  self:AddWidget("Mask/Content", "LuaUIPageableList", "WinnerList").component:SetLength(0, #prizes.winners, 0)
  self.component.TotalPage = math.ceil(#prizes.winners / prizes.winnersPerPage)
end

function WinnerPages:Start() self:ShowPage(0) end

function WinnerPages:ShowPage(page)
  self.panel:SetText("Window_Winners/Text_Page", ("Page %d of %d"):format(page + 1, self.component.TotalPage))
end

function WinnerPages:OnCurrentPageChanged(page)
  self:Tell("OnCurrentPageChanged(%d)", page)
  self:ShowPage(page)
end

function WinnerPages:OnRequestPrePage() end
function WinnerPages:OnRequestNextPage() end

return WinnerPages
