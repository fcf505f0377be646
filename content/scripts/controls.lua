-- What the player touches: the stick that moves his character, a horn, and the screen.

local Controls = {}

local function tell(format, ...) print("Controls: " .. format:format(...)) end

-- Loads the interface, which stays when the scene changes. The client looks for it by its name.
function Controls.Show()
  LuaFacade.GetGameObject("GUI/UIRoot.prefab", function(root)
    root.name = "UIRoot"
    root:Persist()
    root:FindChild("LayerUIMain/Panel_Stick"):Add("XStickControl")
  end)
end

-- Of the stick.
function CSCALL_PLAYER_COMMAND_MOVE_BY_STICK() tell("The player takes the stick.") end
function CSCALL_STICK_BEGIN_DRAG() end
function CSCALL_STICK_END_DRAG() end
function CSCALL_STICK_RESET() tell("The stick rests.") end
function CSCALL_SET_CONTROL_STICK_STRENGTH_FLAG(isPushed)
  tell(isPushed and "The character is on his way." or "The character stands.")
end

-- Of the screen, in pixels. A tap that ends a swipe is told, too.
function CSCALL_OnTouchScreen(x, y, z) tell("A tap at %.0f, %.0f.", x, y) end
-- He walks to where he taps, unless he holds the stick.
function CSCALL_ON_TOUCH_TERRAIN(place)
  if LuaGameState.controlStickStrength == 0 then WalkTo(place) end
end
function CSCALL_OnSlideUp(x, y, z) tell("A swipe up.") end
function CSCALL_OnSlideDown(x, y, z) tell("A swipe down.") end
function CSCALL_OnScreenResize(scale) tell("A pixel of the panel is %.2f of the screen.", scale) end

return Controls
