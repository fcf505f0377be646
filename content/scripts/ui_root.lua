-- The root of all panels, which the client looks for by its name. It stays when the scene changes.

local UiRoot = {}

-- Gives a function that hands an object to each `run` that it gets: at once, or when `load` has given it. Once
-- that object is destroyed, the next call loads another one.
local function once(load)
  local object
  local waiting = {}
  return function(run)
    if object and SceneObject.IsAlive(object) then return run(object) end
    waiting[#waiting + 1] = run
    if #waiting > 1 then return end
    load(function(loaded)
      object = loaded
      local runs = waiting
      waiting = {}
      for _, run in ipairs(runs) do run(object) end
    end)
  end
end

UiRoot.With = once(function(give)
  LuaFacade.GetGameObject("GUI/UIRoot.prefab", function(root)
    root.name = "UIRoot"
    root:Persist()
    give(root)
  end)
end)

-- Gives a function like `With` for a panel, which is loaded when that is called first. The panel needs a
-- `Canvas`, a `SortOrderedRenderAgent` and, if fingers are to meet it, a `CanvasRaycaster`. Later layers, and
-- later panels in a layer, lie over earlier ones. `prepare`, if there is one, gets each new panel first.
function UiRoot.Panel(path, layer, prepare)
  return once(function(give)
    UiRoot.With(function(root)
      LuaFacade.GetGameObject(path, function(panel)
        panel:SetParent(root:FindChild(layer), Keep.Local)
        panel:SetLayer(root.layer, true)  -- which no other camera sees
        SortOrderedRenderAgent.ReorderAll()
        if prepare then prepare(panel) end
        give(panel)
      end)
    end)
  end)
end

-- Gives `Show` and `Close` for a panel that is there only while it has news. It shows them in "Text_News" of its
-- "Window". If there is a `tryAgain`, its "Button_Again" is there, too, and calls that. `Change` gives other news to a
-- panel that is there.
function UiRoot.Notice(path, prepare)
  local notice = {}
  local isOpen = false
  local onTryAgain

  local withPanel = UiRoot.Panel(path, "LayerUIMain", function(panel)
    panel:FindChild("Window/Button_Again"):Get("ButtonWrapper"):AddClicked(function() onTryAgain() end)
    if prepare then prepare(panel) end
  end)

  function notice.Show(news, tryAgain)
    isOpen, onTryAgain = true, tryAgain
    withPanel(function(panel)
      if not isOpen then return end
      panel:FindChild("Window/Text_News"):Get("TextWrapper").text = news
      panel:FindChild("Window/Button_Again").active = tryAgain ~= nil
    end)
  end

  function notice.Change(news)
    if isOpen then notice.Show(news) end
  end

  -- The next news open another one, over what has been opened meanwhile.
  function notice.Close()
    if not isOpen then return end
    isOpen = false
    withPanel(function(panel)
      if not isOpen then panel:Destroy() end
    end)
  end

  return notice
end

-- Gives `Open` and `Close` for a panel. A widget of that class lies on it, hears of both, and is the screen's
-- `content` once the panel is there. A closed panel keeps all that the player has entered. The usual layer is that
-- of the windows.
function UiRoot.Screen(path, className, layer)
  local screen = {}
  local isOpen = false
  local withPanel = UiRoot.Panel(path, layer or "LayerUIMain", function(panel)
    screen.content = LuaFacade.AddLuaUIComponent(panel, "LuaUIPanel", className)
  end)

  function screen.Open()
    isOpen = true
    withPanel(function(panel)
      LuaFacade.SetCanvasesState(panel, true)
      screen.content:Open()
    end)
  end

  function screen.Close()
    if not isOpen then return end
    isOpen = false
    withPanel(function(panel)
      LuaFacade.SetCanvasesState(panel, false)
      screen.content:Close()
    end)
  end

  return screen
end

return UiRoot
