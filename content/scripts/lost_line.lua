-- The small panel that tells a player why nobody is there any more.

local UiRoot = require "ui_root"

local LostLine = {}

local withPanel = UiRoot.Panel("GUI/cn/Panel_LostLine/Panel_LostLine.prefab", "LayerUIMain", function(panel)
  panel:FindChild("Window/Button_Again"):Get("ButtonWrapper"):AddClicked(function() LostLine.tryAgain() end)
end)

-- With `tryAgain` there is a button that calls it.
function LostLine.Show(news, tryAgain)
  LostLine.isOpen = true
  LostLine.tryAgain = tryAgain
  withPanel(function(panel)
    panel:FindChild("Window/Text_News"):Get("TextWrapper").text = news
    panel:FindChild("Window/Button_Again").active = tryAgain ~= nil
  end)
end

-- The next loss opens it anew, over what has been opened meanwhile.
function LostLine.Close()
  if not LostLine.isOpen then return end
  LostLine.isOpen = false
  withPanel(function(panel)
    if not LostLine.isOpen then panel:Destroy() end
  end)
end

return LostLine
