-- Where the ware on show stands. A camera of its own draws it into a texture, which the panel shows.

local Widget = require "components.Widget"

local ShopStage = class("ShopStage", Widget)

local Width, Height = 1280, 720  -- which `LuaUIRawImage` expects

function ShopStage:Awake()
  self.texture = RenderTexture.Create(Width, Height)
  self:Part("Camera"):Get("Camera").target = self.texture
end

function ShopStage:ShowOn(picture)
  picture:Get("LuaUIRawImage").texture = self.texture
  picture:Get("LuaUIRawImage"):AdjustSize()
end

function ShopStage:Show(good)
  self.good = good
  self:Load(good.kind.model, "Turntable", function(model)
    if self.good ~= good then return model:Destroy() end  -- the player has gone on meanwhile
    if self.model then self.model:Destroy() end
    self.model = model
    local scale = good.kind.scale
    model.transform.localPosition = good.kind.place
    model.transform.localScale = {x = scale, y = scale, z = scale}
  end)
end

function ShopStage:__destroy__() self.texture:DestroyNow() end

return ShopStage
