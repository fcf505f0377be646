#include "audio/register_types.h"

#include "audio/voice_driver.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "platform/script/binding.h"

using namespace platform;

namespace {
// Posts the event with the message's text.
template <const std::string ChatEvents::*Event> void Post(VoiceDriver&, std::string_view text) {
  EventDispatcher::TriggerEvent(ChatEvents::Instance().*Event, text);
}

void PostTalkStart(VoiceDriver&) { EventDispatcher::TriggerEvent(ChatEvents::Instance().SDK_START_TALK); }
}  // namespace

void audio::RegisterTypes(TypeRegistry& types) {
  types.Add<VoiceDriver, Component>("VoiceDriver")
      .Handler("StartTalk", PostTalkStart)
      .Handler("VoiceMessage", Post<&ChatEvents::SDK_VOICE_MESSAGE>)
      .Handler("VoiceVolume", &VoiceDriver::VoiceVolume)
      .Handler("EndTalk", &VoiceDriver::EndTalk)
      .Handler("PlayVoice", Post<&ChatEvents::SDK_START_PLAY_VOICE>)
      .Handler("TalkError", Post<&ChatEvents::SDK_TALK_ERROR>)
      .Handler("PlayVoiceError", Post<&ChatEvents::SDK_PLAY_VOICE_ERROR>);
}
