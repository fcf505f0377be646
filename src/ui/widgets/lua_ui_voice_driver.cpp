#include "ui/widgets/lua_ui_voice_driver.h"

#include <algorithm>

#include "audio/audio_manager.h"
#include "audio/voice_driver.h"
#include "audio/voice_manager.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "foundation/text/number_text.h"
#include "foundation/time/timer_heap.h"
#include "platform/scene/scene_object.h"
#include "sdk/platform_sdk_mgr.h"
#include "ui/controls/pieces/guard.h"

using namespace platform;

namespace {
constexpr uint32_t LongestSilenceMs = 60'000;  // other players say how long a message is

struct VoiceMethods : foundation::Names<VoiceMethods> {
  const std::string onStartVoiceTalk = Text(20202);
  const std::string onVoiceVolumeChange = Text(20203);
  const std::string onConvertVoiceMessage = Text(20204);
  const std::string onPlayVoiceError = Text(20205);
};

// The game is silent while a message plays, also if the widget ends before that.
class Silence {
 public:
  static void Begin(uint32_t milliseconds) {
    uint32_t& timer = Singleton<Silence>().timer;
    TimerHeap::DelTimer(timer);
    timer = TimerHeap::AddTimer(milliseconds, 0, Action<>::Of<&Silence::End>());
    AudioManager::Instance().TempCloseVolume(true);
  }

 private:
  static void End() {
    Singleton<Silence>().timer = TimerHeap::INVALID_ID;
    AudioManager::Instance().ResetTempVolume(true);
  }

  uint32_t timer = TimerHeap::INVALID_ID;
};
}  // namespace

void LuaUIVoiceDriver::OnCreated() {
  GetOwner().GetOrAdd<VoiceDriver>();
  const ChatEvents& events = ChatEvents::Instance();
  using Self = LuaUIVoiceDriver;
  EventDispatcher::AddEventListener<&Self::HearTalkStart>(events.SDK_START_TALK, this);
  EventDispatcher::AddEventListener<&Self::HearWords>(events.SDK_VOICE_MESSAGE, this);
  EventDispatcher::AddEventListener<&Self::HearVolume>(events.SDK_VOICE_VOLUME, this);
  EventDispatcher::AddEventListener<&Self::HearTalkEnd>(events.SDK_END_TALK, this);
  EventDispatcher::AddEventListener<&Self::HearPlayError>(events.SDK_PLAY_VOICE_ERROR, this);
  VoiceManager::Instance().ClearFile();
  LuaUIComponent::OnCreated();
}

void LuaUIVoiceDriver::OnStartTalk() {
  LoggerHelper::Info("[OnStartTalk]:GameLoader.PlatformSdk.PlatformSdkMgr.Instance.GotyeStartTalkTo");
  curMsg.clear();
  VoiceManager::Instance().speaker = GetHandle();
  if (const Ref<PlatformSdkMgr> sdk = PlatformSdkMgr::Instance()) sdk->GotyeStartTalkTo("GotyeStartTalkTo");
}

void LuaUIVoiceDriver::OnSDKStopTalk() const {
  LoggerHelper::Info("[OnSDKStopTalk]:GameLoader.PlatformSdk.PlatformSdkMgr.Instance.GotyeStopTalk");
  if (const Ref<PlatformSdkMgr> sdk = PlatformSdkMgr::Instance()) sdk->GotyeStopTalk();
}

void LuaUIVoiceDriver::OnSDKPlayVoice(std::string_view path, std::string_view time) const {
  LoggerHelper::Info("[OnSDKPlayVoice]:GameLoader.PlatformSdk.PlatformSdkMgr.Instance.OnSDKPlayVoice{0}",
                     path);
  VoiceManager::Instance().OnDownloadAndPlayVoice(path);
  Silence::Begin(std::min(foundation::ParseNumber<uint32_t>(time), LongestSilenceMs));
}

void LuaUIVoiceDriver::HearTalkStart() { Tell(VoiceMethods::Instance().onStartVoiceTalk); }
void LuaUIVoiceDriver::HearVolume(int32_t volume) {
  Tell(VoiceMethods::Instance().onVoiceVolumeChange, volume);
}
void LuaUIVoiceDriver::HearPlayError(std::string_view id) {
  Tell(VoiceMethods::Instance().onPlayVoiceError, id);
}

void LuaUIVoiceDriver::HearTalkEnd(std::string_view path, int32_t duration) {
  VoiceManager& voices = VoiceManager::Instance();
  const std::string words = std::exchange(curMsg, {});
  if (voices.speaker != Handle() && voices.speaker != GetHandle()) return;
  LoggerHelper::Info("[OnEndVoiceTalk] path:{0} duration:{1}", path, duration);
  voices.OnEndVoiceTalk(words, path, duration,
                        Action<std::string_view>::Of<&LuaUIVoiceDriver::TellMessage>(this));
}

void LuaUIVoiceDriver::TellMessage(std::string_view message) {
  Tell(VoiceMethods::Instance().onConvertVoiceMessage, message);
}

// A script that fails keeps no other widget from hearing the event.
template <class... Args> void LuaUIVoiceDriver::Tell(std::string_view method, Args... args) {
  ui::Guard(*this, [&] { CallFunction(method, args...); });
}
