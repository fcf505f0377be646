-- The base of the scripts' objects behind widgets. The client calls their functions.

local Widget = class("Widget")

function Widget:__init__(component)
  self.component = component
  self.object = component.owner
end

-- What lies below, by its path from here. If it is missing, the call ends with an error that names it.
function Widget:Part(path)
  return self.object:FindChild(path) or error(("%s has no part %s"):format(self.object.name, path), 2)
end

-- Hangs a widget on a part, and gives the object of that class behind it.
function Widget:AddWidget(path, widget, className)
  return LuaFacade.AddLuaUIComponent(self:Part(path), widget, className)
end

-- Brings an asset below a part, and gives it to `run`. Nothing comes if the part is gone by then, nor of an
-- asset that doesn't load; the client logs that.
function Widget:Load(asset, path, run)
  local parent = self:Part(path)
  LuaFacade.GetGameObject(asset, function(object)
    if not object then return end
    if not SceneObject.IsAlive(parent) then return object:Destroy() end
    object:SetParent(parent, Keep.Local)
    object:SetLayer(parent.layer, true)
    run(object)
  end)
end

function Widget:SetText(path, text) self:Part(path):Get("TextWrapper").text = text end

-- Shows a row of the table "icon_item" on a part. `look` may have a row of the table "color" as its `color`, and
-- the flags `isGray` and `gleams`.
function Widget:SetIcon(path, icon, look)
  local gray = look.isGray and 0 or 1
  return LuaFacade.AddIcon(self:Part(path), icon, look.color or 0, false, gray, false, false, 1, look.gleams or false)
end

-- Shows the portrait of one of the people on an `XPhoto`: at once what the device has of it, and then what the server
-- sends. Who has none keeps his icon.
function Widget:SetPortrait(path, person)
  local photo = self:Part(path):Get("XPhoto")
  local isPlayer = person.isPlayer or false
  photo:DisplayBeforDown(person.id, isPlayer, person.icon)
  photo:SetPhoto(person.id, isPlayer, "", person.icon, function() self:Tell("that %s is shown", person.name) end)
end

-- Logs a call by the client. The tour shows these lines.
function Widget:Tell(call, ...) print(("%s hears %s"):format(self.object.name, call:format(...))) end

-- The client calls all of these, so that one with nothing to do is there, too.
function Widget:Awake() end
function Widget:OnEnable() end
function Widget:Start() end
function Widget:OnDisable() end
function Widget:__destroy__() end

-- A widget behind a whole panel also hears of these.
function Widget:Open() end
function Widget:Close() end

return Widget
