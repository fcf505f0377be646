-- The panel of the shop. It knows what the player is about to buy.

local Widget = require "components.Widget"
require "components.ControlListener"
require "components.ShopGlow"
require "components.ShopList"
require "components.ShopStage"

local ShopPanel = class("ShopPanel", Widget)

local Gray, Colored = 0, 1
local SpinningCoin = 3  -- a row of the table "icon_anim"
local FramesPerFace = 3

function ShopPanel:Awake()
  self.coins, self.amount, self.receiver = 200, 1, ""
  self.button = self:Part("Container_Buy/Button_Buy")
  self.stage = LuaFacade.AddLuaBehaviour(self:Part("Stage"), "ShopStage")
  self.stage:ShowOn(self:Part("Window/Image_Ware"))
  self.list = self:AddWidget("Window/Scroll_Goods/View/List", "LuaUIList", "ShopList")
  self.list.shop = self
  self:Choose(self.list:GetChosen())
  LuaFacade.AddIconAnim(self:Part("Window/Container_Coin"), SpinningCoin, 0, false).speed = FramesPerFace

  self:Listen("Window/Slider_Amount", "LuaUISlider", function(amount)
    self.amount = amount
    self:Refresh()
  end)
  self:Listen("Window/Toggle_Gift", "LuaUIToggle", function(isGift)
    self.isGift = isGift
    self:Part("Window/Input_Name"):Get("InputFieldWrapper").interactable = isGift
  end)
  self:Listen("Window/Input_Name", "LuaUIInputField", function(name) self.receiver = name end)
  self.component:AddClick(self.button, function(button) self:OnButtonClicked(button) end)
end

function ShopPanel:Listen(path, widget, run) self:AddWidget(path, widget, "ControlListener").run = run end

function ShopPanel:Choose(good)
  self.good = good
  self.stage:Show(good)
  self:SetText("Window/Text_Ware", good.name)
  self:Refresh()
end

function ShopPanel:Refresh()
  local price = self.good.price * self.amount
  local canPay = price <= self.coins
  self:SetText("Window/Text_Purse", self.coins .. " coins")
  self:SetText("Window/Text_Amount", "Amount: " .. self.amount)
  self:SetText("Container_Buy/Button_Buy/Text", "Buy for " .. price)
  self.button:Get("ButtonWrapper").interactable = canPay
  self.button:Get("ImageWrapper"):SetGray(canPay and Colored or Gray)
end

function ShopPanel:OnButtonClicked(button)
  self:Tell("OnButtonClicked(%s)", button.name)
  if self.isGift and self.receiver == "" then
    return self:SetText("Window/Input_Name/Placeholder", "Who gets it?")
  end
  local receiver = self.isGift and self.receiver or "the player"
  print(("Shop: %d times %s for %s."):format(self.amount, self.good.name, receiver))
  self.coins = self.coins - self.good.price * self.amount
  self:Refresh()
  self.list.component:SetAllItemDirty()  -- since he can pay less now
  self:Load("Fx/UI/Shine.prefab", "Container_Glow", function(shine)
    LuaFacade.AddLuaUIComponent(shine, "LuaUIParticle", "ShopGlow")
  end)
end

return ShopPanel
