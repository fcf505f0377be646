-- In a small package the lands for higher levels come while one plays. Who has such a level waits for them.

local Lands = {}

function Lands.GoOnTo(level)
  if LuaFacade.IsLevelReady(level) then return end
  print("You wait for the next lands.")
  LuaFacade.GetNecessaryResources(level)  -- before all else, and the bar of the waiting screen follows them
  LuaFacade.ShowWaitingResLoading()
  LuaFacade.DownloadNecessaryResources()
end

function CSCALL_OnActionAllPackageFinish(isLevelReady)
  print(isLevelReady and "The next lands are ready." or "Some of the next lands are still missing.")
  LuaFacade.HideWaitingResLoading()
end

return Lands
