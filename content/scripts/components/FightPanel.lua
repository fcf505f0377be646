-- The bars of a fight. A boss has several layers of hit points, one below the other.

local Widget = require "components.Widget"
require "components.FightBar"

local FightPanel = class("FightPanel", Widget)

local Drake = {actor = 1005, health = 4600, layer = 1000, scale = 0.75}
local PlayerHealth = 300
local Middle, TowardsPlayer = {x = 0, y = 0, z = 0}, {x = 0, y = 180, z = 0}
local Seconds, TrailMs = 0.5, 800  -- of a bar's way; until what the blow has cost goes, too

function FightPanel:Awake()
  self.boss = self:Part("Boss/Container_Boss"):Add("ActorModelComponent")
  self.boss:SetStartSetting(Middle, TowardsPlayer, Drake.scale)
  self.boss:LoadModel(Drake.actor)
  self.player = self:Part("Player/Container_Player"):Add("PlayerModelComponent")

  self.layers = self:AddBar("Boss/Bar_Health", "LuaUIMultipleProgressBar")
  self.rage = self:AddBar("Boss/Bar_Rage", "LuaUIScaleProgressBar")
  self.health = self:AddBar("Player/Bar_Health", "LuaUIProgressBar")
  self.bossLeft, self.playerLeft = Drake.health, PlayerHealth
  self:ShowBoss()
  self:ShowPlayer()
  for _, bar in ipairs {self.layers, self.rage, self.health} do bar:ShowTweenAnimate(true) end
end

-- The panel borrows the character that stands for the player on all screens.
function FightPanel:Open() self.player:SetStartSetting(Middle, TowardsPlayer, 1) end
function FightPanel:Close() VornWorld.Player:ResetSkillShowAvater() end

function FightPanel:AddBar(path, widget)
  local bar = self:AddWidget(path, widget, "FightBar").component
  bar:SetTweenTime(Seconds)
  bar:SetBarDelayTime(TrailMs)
  return bar
end

function FightPanel:HitBoss(damage)
  self.bossLeft = math.max(self.bossLeft - damage, 0)
  self:ShowBoss()
end

function FightPanel:HitPlayer(damage)
  self.playerLeft = math.max(self.playerLeft - damage, 0)
  self:ShowPlayer()
end

-- He gets angry as he loses.
function FightPanel:ShowBoss()
  local layers = self.bossLeft / Drake.layer
  self.layers:SetProgress(layers)
  self.layers:SetProgressText("x" .. math.ceil(layers))
  self.rage:SetProgress(1 - self.bossLeft / Drake.health)
end

function FightPanel:ShowPlayer()
  self.health:SetProgress(self.playerLeft / PlayerHealth)
  self.health:SetProgressText(("%d / %d"):format(self.playerLeft, PlayerHealth))
end

return FightPanel
