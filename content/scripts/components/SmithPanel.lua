-- The panel of the smith's stall: his menu, the ware on show, and the player who wants to buy it.

local Widget = require "components.Widget"
require "components.SmithMenu"

local SmithPanel = class("SmithPanel", Widget)

local Forward = {x = 0, y = 180, z = 0}
local WareBottom, WareHeight = -170, 356  -- from the middle of its frame

function SmithPanel:Awake()
  self.ware = self:Part("Window_Stall/Container_Ware"):Add("EquipModelComponent")
  self.ware:SetSelfRotate(true)
  self.player = self:Part("Window_Player/Container_Player"):Add("ActorModelComponent")
  self.player:SetStartSetting({x = 0, y = 0, z = 0}, Forward, 0.9)
  self:Dress("")
  self.menu = self:AddWidget("Window_Stall/Scroll_Menu/View/Menu", "LuaUINavigationMenu", "SmithMenu")
  self.menu.panel = self
  self.menu:Choose(self.menu.component:GetSItem(0, 0))
  self.component:AddClick(self:Part("Container_Buttons/Button_Buy"), function() self:Buy() end)
  self.component:AddClick(self:Part("Container_Buttons/Button_Try"), function() self:TryOn() end)
end

function SmithPanel:Choose(good)
  self.good = good
  self:ShowModel(good)
  self:SetText("Window_Stall/Text_Ware", good.name)
  self:SetText("Window_Stall/Text_Worth", ("Damage %d"):format(good.damage))
  self:SetText("Container_Buttons/Button_Buy/Text", ("Buy for %d"):format(good.price))
end

-- All are as high as the frame allows.
function SmithPanel:ShowModel(good)
  local scale = math.floor(WareHeight / good.size.length)
  self.ware:SetStartSetting({x = 0, y = WareBottom + good.size.below * scale, z = 0}, Forward, scale)
  self.ware:LoadEquipModel(good.equipment, "")
end

function SmithPanel:Buy() print(("Smith: %s for %d coins."):format(self.good.name, self.good.price)) end

-- Whatever the look doesn't name is that of the player's class.
function SmithPanel:TryOn() self:Dress(("11:%d,0,0"):format(self.good.equipment)) end
function SmithPanel:Dress(look) self.player:LoadAvatarModel(VornWorld.Player.vocation, look, true) end

return SmithPanel
