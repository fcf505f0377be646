-- What the player touches: the stick that moves his character, a horn, and the screen.

local UiRoot = require "ui_root"

local Controls = {}

local function tell(format, ...) print("Controls: " .. format:format(...)) end

function Controls.Show()
  UiRoot.With(function(root)
    local layer = root:FindChild("LayerUIMain")
    local stick = layer:FindChild("Panel_Stick")
    stick.active = true
    stick:Add("XStickControl")
    layer:FindChild("Button_Horn").active = true
    SortOrderedRenderAgent.ReorderAll()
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
