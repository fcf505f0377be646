-- What the player chooses on the screen of settings. ./run settings goes through it.

local QUALITY = {high = 0, medium = 1, low = 2}

-- The client is told what to hide, and players are asked what to show.
local function show(hide)
  return function(isShown) hide(isShown and 0 or 1) end
end

local OPTIONS = {
  quality = function(level) LuaFacade.SetGameQuality(QUALITY[level]) end,
  music = LuaFacade.SetMusicVolume,  -- from 0 to 1
  sounds = LuaFacade.SetSoundVolume,
  crowd = LuaFacade.SetMaxScreenPlayerCount,
  others = show(LuaFacade.SetHideOtherPlayer),
  pets = show(LuaFacade.SetHideOtherPet),
  wings = show(LuaFacade.SetHideAllPeopelWing),
  owlets = show(LuaFacade.SetHideAllPeopelGuard),
}

function ChangeSetting(option, value) OPTIONS[option](value) end
