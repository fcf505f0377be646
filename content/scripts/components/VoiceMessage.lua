-- What the player has said last: the words that the device has understood, and the recording, if its server has it.
-- The device's recorder sends its news to the object of this widget.

local Widget = require "components.Widget"

local VoiceMessage = class("VoiceMessage", Widget)

function VoiceMessage:Awake()
  self.listen = self:Part("Button_Listen")
  self.listen.active = false
  self.component:AddClick(self.listen, function() self:Play() end)
end

function VoiceMessage:Record()
  self.isRecording = true
  self.component:OnStartTalk()
end

function VoiceMessage:StopRecording()
  if self.isRecording then self.component:OnSDKStopTalk() end
  self.isRecording = false
end

function VoiceMessage:Play() self.component:OnSDKPlayVoice(self.id, tostring(self.seconds * 1000)) end

function VoiceMessage:OnStartVoiceTalk() self:SetText("Text", "...") end
function VoiceMessage:OnVoiceVolumeChange(volume) end

function VoiceMessage:OnConvertVoiceMessage(text)
  self:Tell("OnConvertVoiceMessage(%s)", text)
  local words, id, seconds = text:match("^(.*)<vmsg=(.*)><vtime=(%d+)>$")
  self.id, self.seconds = id, seconds
  self.listen.active = id ~= nil
  self:SetText("Text", id and ("%s (%s s)"):format(words, seconds) or text)
end

function VoiceMessage:OnPlayVoiceError(id) print("The message can't be played: " .. id) end

return VoiceMessage
