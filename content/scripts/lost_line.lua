-- The small panel that tells a player why nobody is there any more.

local LostLine = {}

local onTryAgain

local window = require("ui_root").Notice("GUI/cn/Panel_LostLine/Panel_LostLine.prefab", function(panel)
  panel:FindChild("Window/Button_Again"):Get("ButtonWrapper"):AddClicked(function() onTryAgain() end)
end)

-- With `tryAgain` there is a button that calls it.
function LostLine.Show(news, tryAgain)
  onTryAgain = tryAgain
  window.Show(function(panel)
    panel:FindChild("Window/Text_News"):Get("TextWrapper").text = news
    panel:FindChild("Window/Button_Again").active = tryAgain ~= nil
  end)
end

-- The next loss opens it anew, over what has been opened meanwhile.
LostLine.Close = window.Close

return LostLine
