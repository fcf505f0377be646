-- Stands behind a toggle, a slider or a text field, and hands what the player enters to its function `run`.

local Widget = require "components.Widget"

local ControlListener = class("ControlListener", Widget)

function ControlListener:OnValueChanged(value)
  self:Tell("OnValueChanged(%s)", tostring(value))
  self.run(value)
end

function ControlListener:OnTextEndEdit(text)
  self:Tell("OnTextEndEdit(%s)", text)
  self.run(text)
end

return ControlListener
