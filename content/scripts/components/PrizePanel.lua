-- The panel of the prize game: the wheel, what the player has won there, and who has won before.

local Widget = require "components.Widget"
require "components.PrizeStrip"
require "components.PrizeWheel"
require "components.WinnerPages"
require "components.WonPrizes"

local PrizePanel = class("PrizePanel", Widget)

local Rise = {x = 0, y = 70, z = 0}
local FloatSeconds, FloatsAtOnce, Once = 1.5, 3, 1

function PrizePanel:Awake()
  self.points = 0
  self.wheel = self:AddWidget("Window_Wheel/Dial", "LuaUIDial", "PrizeWheel")
  self.wheel.panel = self
  self.won = self:AddWidget("Window_Wheel/Grid_Won", "LuaUIGridLayoutGroup", "WonPrizes")
  self.strip = self:AddWidget("Window_Wheel/Roller", "LuaUIRoller", "PrizeStrip").component
  self:AddWidget("Window_Winners/Page_Winners", "LuaUIScrollPage", "WinnerPages").panel = self
  self.component:AddClick(self:Part("Window_Wheel/Button_Turn"), function() self.wheel:Turn() end)

  self.floats = self:AddWidget("Float_Points", "LuaUIFloatText", "Widget").component
  self.floats:SetFloatType(FloatTextType.ExpAddFloat)
  self.floats:SetFloatAttri(0, FloatSeconds, function() self:TellGone() end, Rise, Once)
  self.floats:InitObjectPool(FloatsAtOnce)
end

-- Nothing glides while nobody looks.
function PrizePanel:Open() self.strip:OnContinue() end
function PrizePanel:Close() self.strip:OnStop() end

function PrizePanel:TellGone() print("Prize game: the points have floated away.") end

function PrizePanel:Win(prize)
  print(("Prize game: %s, and %d points."):format(prize.name, prize.points))
  self.points = self.points + prize.points
  self:SetText("Window_Wheel/Text_Points", tostring(self.points))
  self:SetText("Window_Wheel/Text_Gain", "+" .. prize.points)  -- nobody sees that text but the floating one
  self.floats:ShowTextIteam(self:Part("Window_Wheel/Text_Gain"):Get("TextWrapper"))
  self.won:Add(prize)
end

return PrizePanel
