-- The player's settings by name, as a screen of them would change them. ./run settings goes through them.

local NamePlates = require "name_plates"

local QUALITY = {high = 0, medium = 1, low = 2}

-- The client is told what to hide, and players are asked what to show.
local function show(hide)
  return function(isShown) hide(isShown and 0 or 1) end
end

local OPTIONS = {
  quality = function(level) LuaFacade.SetGameQuality(QUALITY[level]) end,
  shadows = function(areReal) LuaFacade.SetRealTimeShadow(areReal and 1 or 0) end,  -- or soft spots
  music = LuaFacade.SetMusicVolume,  -- from 0 to 1
  sounds = LuaFacade.SetSoundVolume,
  crowd = LuaFacade.SetMaxScreenPlayerCount,
  others = show(LuaFacade.SetHideOtherPlayer),
  pets = show(LuaFacade.SetHideOtherPet),
  wings = show(LuaFacade.SetHideAllPeopelWing),
  owlets = show(LuaFacade.SetHideAllPeopelGuard),
  touches = LuaFacade.SetPlayerOperateLogOpen,  -- whether the server reads where the player touches the screen
}

function ChangeSetting(option, value)
  OPTIONS[option](value)
  NamePlates.Refresh()
end
