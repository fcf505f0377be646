-- A button that one holds to say something. The device asks first whether it may listen.

local Widget = require "components.Widget"
local Sdk = require "sdk"

local TalkButton = class("TalkButton", Widget)

function TalkButton:OnPointerDown()
  local mayListen = Sdk.Check("android.permission.RECORD_AUDIO", function() print("The phone may listen now.") end)
  if mayListen then self.message:Record() end
end

function TalkButton:OnPointerUp() self.message:StopRecording() end

return TalkButton
