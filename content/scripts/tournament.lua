-- The entry form of a tournament: a panel with one control of each kind. ./run panel fills it in.

local UiRoot = require "ui_root"
local Widget = require "components.Widget"

local Tournament = {}

local Blur = {distance = 4, color = {r = 1, g = 1, b = 1, a = 1}}  -- of the coat of arms
local Gray, Colored = 0, 1

local function tell(format, ...) print("Tournament: " .. format:format(...)) end

-- The player rides as soon as he has a name and knows the rules.
local function update(button, entry)
  local isReady = entry.name ~= "" and entry.knowsRules
  if button:Get("ButtonWrapper").interactable == isReady then return end
  button:Get("ButtonWrapper").interactable = isReady
  button:Get("ImageWrapper"):SetGray(isReady and Colored or Gray)
  tell("The button is %s.", isReady and "live" or "locked")
end

-- Notes in `entry` what the player enters.
local function listen(window, button, entry)
  local function control(name, class) return window:FindChild(name):Get(class) end

  control("Input_Name", "InputFieldWrapper"):AddEditEnded(function(name)
    entry.name = name
    tell("The name is %s.", name)
    update(button, entry)
  end)
  for _, weapon in ipairs {"Sword", "Bow", "Staff"} do
    control("Container_Weapons/Toggle_" .. weapon, "ToggleWrapper"):AddValueChanged(function(isOn)
      tell("%s: %s.", weapon, isOn and "on" or "off")
      if isOn then entry.weapon = weapon end
    end)
  end
  control("Slider_Stake", "SliderWrapper"):AddValueChanged(function(coins)
    control("Text_Stake", "TextWrapper").text = ("Stake: %d coins"):format(coins)
  end)
  control("Toggle_Known", "ToggleWrapper"):AddValueChanged(function(isOn)
    entry.knowsRules = isOn
    tell(isOn and "He knows the rules." or "He doesn't know the rules.")
    update(button, entry)
  end)
end

-- A tap beside all links has no id.
local TournamentRules = class("TournamentRules", Widget)
function TournamentRules:OnClickLink(id)
  if id ~= "" then tell("He asks for the %s.", id) end
end

-- The pictures of the horses lie beside the list, since its options can't name them by keys.
local function showHorses(window)
  local horses = window:FindChild("Dropdown_Horse"):Get("DropdownWrapper")
  local options = horses.options
  for _, option in ipairs(options) do
    local picture = window:FindChild("Images_Horse/" .. option.text)
    option.image = picture and picture:Get("ImageWrapper").sprite
  end
  horses.options = options
  horses:AddValueChanged(function(number) tell("The horse is %s.", options[number + 1].text) end)
end

function Tournament.Open()
  UiRoot.Panel("GUI/cn/Panel_Tournament/Panel_Tournament.prefab", "LayerUIMain")(function(panel)
    local window, button = panel:FindChild("Window"), panel:FindChild("Container_Enter/Button_Enter")
    local entry = {name = "", weapon = "Sword", knowsRules = false}  -- as the form shows at first
    window:FindChild("Image_Arms"):Get("ImageWrapper"):SetBlur(Blur.distance, Blur.color)
    button:Get("ImageWrapper"):SetGray(Gray)
    button:Get("ButtonWrapper"):AddClicked(function()
      tell("%s rides with the %s.", entry.name, entry.weapon:lower())
    end)
    showHorses(window)
    listen(window, button, entry)
    LuaFacade.AddLuaUIComponent(window:FindChild("Scroll_Rules/View/Text"), "LuaUILinkTextMesh", "TournamentRules")
    LuaFacade.GetGameObject("Fx/UI/Shine.prefab", function(shine)
      shine:SetParent(panel:FindChild("Container_Glow"), Keep.Local)
      SortOrderedRenderAgent.ReorderAll()
    end)
  end)
end

return Tournament
