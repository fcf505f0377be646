-- An effect in a panel that plays once.

local Widget = require "components.Widget"

local ShopGlow = class("ShopGlow", Widget)

local Seconds = 2

function ShopGlow:Start()
  self.component:SetLifeTime(Seconds)
  self.component:Play()
end

function ShopGlow:OnPlayEnd()
  self:Tell("OnPlayEnd()")
  self.object:Destroy()
end

return ShopGlow
