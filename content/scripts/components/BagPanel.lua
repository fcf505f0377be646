-- The panel of the bag. It knows which item the player has chosen, and sells it.

local Widget = require "components.Widget"
local belongings = require "belongings"
require "components.BagItems"
require "components.CoinCounter"
require "components.LevelBar"
require "components.Shelf"

local BagPanel = class("BagPanel", Widget)

local Gray, Colored = 0, 1
local Capacity = 200       -- of the bag, in things
local CoinsPerLevel = 160  -- to sell teaches something, too

function BagPanel:Awake()
  self.world = self:Part("Image_World"):Get("XScreenShot")
  self.load = self:Part("Window_Player/Bar_Load/Image_Fill"):Add("XImageFilling")
  self.level = LuaFacade.AddLuaBehaviour(self:Part("Window_Player/Bar_Level"), "LevelBar")
  self.coins = LuaFacade.AddLuaBehaviour(self:Part("Window_Player/Number_Coins"), "CoinCounter")
  self:AddWidget("Window_Player/Page_Shelf", "LuaUIScrollPage", "Shelf")
  self.items = self:AddWidget("Window_Items/Scroll_Items", "LuaUIScrollView", "BagItems")
  self.items.list.panel = self
  self.button = self:Part("Window_Player/Button_Sell")
  self.component:AddClick(self.button, function() self:Sell() end)
  self.component:AddClick(self:Part("Window_Player/Button_Close"), function() require("bag").Close() end)
  self:Choose(1)
end

-- Behind the open panel lies a picture of the world.
function BagPanel:Open() self.world:Play() end
function BagPanel:Close() self.world:Stop() end

function BagPanel:Choose(index)
  self.item = belongings.items[index]
  self.items.list.component.SelectedIndex = index - 1
  self:Refresh()
end

function BagPanel:Refresh()
  local item = self.item
  local isThere = item.count > 0
  self:SetIcon("Window_Player/Container_Chosen", item.icon, {color = item.color, isGray = not isThere})
  self:SetText("Window_Player/Text_Chosen", item.name)
  self:SetText("Window_Player/Text_Worth",
               isThere and ("%d for %d coins"):format(item.count, item.count * item.worth) or "All sold")
  self.button:Get("ButtonWrapper").interactable = isThere
  self.button:Get("ImageWrapper"):SetGray(isThere and Colored or Gray)
  self.load:SetValue(belongings.CountItems() / Capacity)
end

function BagPanel:Sell()
  local item = self.item
  local coins = item.count * item.worth
  print(("Bag: %s (%d) for %d coins."):format(item.name, item.count, coins))
  item.count = 0
  self.coins:Add(coins)
  self.level:Gain(coins / CoinsPerLevel)
  self.items:Refresh()
  self:Refresh()
end

return BagPanel
