-- The scenes in which one plays, and the way into them.

local Scenes = {}

-- By the ids of the table "map". The names of the fields are those of LoadSceneSetting.
local MAPS = {
  [1] = {  -- Lantern Camp
    sceneName = "1000",
    skybox = "Sky/Day.mat",
    staticPrefabs = {  -- a weak device shows only the first
      "Scenes/1000/1000_p/Camp.prefab", "Scenes/1000/1000_p/Meadow.prefab", "Scenes/1000/1000_p/Groves.prefab",
    },
    lightmapPaths = {[0] = {"Scenes/1000/1000_p/Lightmap-0_comp_light.png"}},
  },
  [3] = {  -- Ring of Embers
    sceneName = "1001",
    useEngine = true,
    skybox = "Sky/Dusk.mat",
    staticPrefabs = {
      "Scenes/1001/1001_p/Ring.prefab", "Scenes/1001/1001_p/Embers.prefab", "Scenes/1001/1001_p/Ruins.prefab",
    },
    lightmapPaths = {[0] = {
      "Scenes/1001/1001_p/Lightmap-0_comp_light.png", "Scenes/1001/1001_p/Lightmap-0_comp_dir.png",
    }},
  },
}

local function describe(map)
  local fields = MAPS[map] or error("there is no scene for the map " .. map)
  local setting = LoadSceneSetting.New(fields.sceneName)
  for field, value in pairs(fields) do setting[field] = value end
  return setting
end

local isLoading = false
local onEntered  -- of whoever has come last

local function change(map)
  local setting = describe(map)
  Scenes.current, isLoading = map, true
  ProgressBar.Instance:Show(false)
  LuaFacade.LoadBlockMap(setting.sceneName)
  LuaFacade.LoadScene(setting, function()
    -- Of two changes at a time the first may come last.
    if map ~= Scenes.current then return change(Scenes.current) end
    isLoading = false
    ProgressBar.Instance:Close()
    print("The scene " .. setting.sceneName .. " stands.")
    onEntered()
  end)
end

-- Behind the loading screen, unless the scene stands already. Calls `run` once it does.
function Scenes.Enter(map, run)
  if map ~= Scenes.current then change(map) end
  onEntered = run
  if not isLoading then run() end
end

-- Whoever has come last is gone again, perhaps before the scene stands.
function Scenes.Forget() onEntered = function() end end

-- Somebody walks into a waiting area.
function CSCALL_OnTriggerSceneWaitingArea(name) print("Somebody waits at " .. name .. ".") end

return Scenes
