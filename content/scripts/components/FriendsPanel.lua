-- The panel of the friends: who they are, the player's own portrait, and what she says.

local Widget = require "components.Widget"
local Sdk = require "sdk"
local people = require "people"
require "components.FriendList"
require "components.TalkButton"
require "components.VoiceMessage"

local FriendsPanel = class("FriendsPanel", Widget)

local Coins = {id = "coins-300", name = "Coins", count = "300", price = "6", text = "A purse of coins"}
local PhotoSize = "200"  -- in pixels, on each side

function FriendsPanel:Awake()
  self:AddWidget("Window/Plate_Friends/View/List", "LuaUIList", "FriendList")
  self:SetText("Window/Text_Name", people.me.name)
  local message = self:AddWidget("Window/Plate_Message", "LuaUIVoiceDriver", "VoiceMessage")
  self:AddWidget("Window/Button_Talk", "LuaUIPointable", "TalkButton").message = message

  self.component:AddClick(self:Part("Window/Button_Photo"), function() self:TakePhoto() end)
  self.component:AddClick(self:Part("Window/Button_Buy"), function() self:Buy() end)
  self.component:AddClick(self:Part("Window/Button_Share"), function() self:Share() end)
end

function FriendsPanel:Open() self:ShowPhoto() end

-- Others see a new photo once it is approved.
function FriendsPanel:ShowPhoto() self:SetPortrait("Window/Photo", people.me) end

function FriendsPanel:TakePhoto()
  LuaFacade.TakePhotoFromSDCard(people.me.id, PhotoSize, function(result)
    print("The new photo: " .. result)
    self:ShowPhoto()
  end)
end

function FriendsPanel:Buy()
  Sdk.Buy(Coins, function(stands, order)
    print(stands and "The order stands: " .. order or "There is no order.")
  end)
end

function FriendsPanel:Share()
  Sdk.Share("The Camp at Dusk", "Come to the fire!", "https://camp.example/1-ann", function(isShared, problem)
    print(isShared and "The link is shared." or "Nothing is shared: " .. problem)
  end)
end

return FriendsPanel
