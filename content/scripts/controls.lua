-- What the player touches: the stick that moves his character, and a horn.

local Controls = {}

-- Loads the interface. `done` hears when it is there.
function Controls.Show(done)
  LuaFacade.GetGameObject("GUI/UIRoot.prefab", function(root)
    root.name = "UIRoot"  -- the client looks for it by this name
    Controls.stick = root:FindChild("LayerUIMain/Panel_Stick"):Add("XStickControl")
    if done then done() end
  end)
end

function Controls.Hide() Controls.stick.owner.parent.parent:Destroy() end

-- The client tells all that follows of the stick.
function CSCALL_PLAYER_COMMAND_MOVE_BY_STICK() print("The player takes the stick.") end
function CSCALL_STICK_BEGIN_DRAG() end
function CSCALL_STICK_END_DRAG() end
function CSCALL_STICK_RESET() print("The stick rests.") end
function CSCALL_SET_CONTROL_STICK_STRENGTH_FLAG(isPushed)
  print(isPushed and "The character is on his way." or "The character stands.")
end

return Controls
