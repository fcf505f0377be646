#include "ui/widgets/lua_ui_voice_driver.h"

#include "audio/audio_manager.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/files/file_utils.h"
#include "platform/files/files.h"
#include "platform/host/host.h"
#include "support/data_path.h"
#include "support/recording_sdk.h"
#include "support/run_case.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty, testing::Not;

struct VoiceWidget : ui::WidgetTest {
  VoiceWidget()
      : WidgetTest({"OnStartVoiceTalk", "OnVoiceVolumeChange", "OnConvertVoiceMessage", "OnPlayVoiceError"}) {
  }

  static std::string Run(LuaUIComponent& widget, std::string_view script) {
    LuaState& lua = LuaDriver::Instance()->GetState();
    lua.Globals().Set("voice", Ref(widget));
    return test::RunCase(lua, script);
  }
  LuaUIComponent& AddVoice(std::string_view table = "Voice") {
    return AddWidget<LuaUIComponent>(*SceneObject::Create("button", panel), "LuaUIVoiceDriver", table);
  }
};

TEST_F(VoiceWidget, TellsItsTableOfTheRecorder) {
  const std::string oldMessage = test::DataPath("EngineVoice/old.amr");
  FileUtils::SaveBytes(oldMessage, "old");
  LuaUIComponent& voice = AddVoice();
  EXPECT_FALSE(Files::Exists(oldMessage));
  EXPECT_EQ(Run(voice, "voice:OnStartTalk() voice:OnSDKStopTalk()"), "") << "without an SDK";
  const auto sdk = SceneObject::Create("sdk")->Add<test::RecordingSdk>();
  EXPECT_EQ(Run(voice, "voice:OnStartTalk() voice:OnSDKStopTalk()"), "");
  EXPECT_THAT(sdk->TakeCalls(), ElementsAre("GotyeStartTalkTo(\"GotyeStartTalkTo\")", "GotyeStopTalk()"));

  const ChatEvents& events = ChatEvents::Instance();
  const auto tell = [&] {
    EventDispatcher::TriggerEvent(events.SDK_START_TALK);
    EventDispatcher::TriggerEvent(events.SDK_VOICE_MESSAGE, "hello");
    EventDispatcher::TriggerEvent(events.SDK_VOICE_VOLUME, 7);
    EventDispatcher::TriggerEvent(events.SDK_END_TALK, "a.amr", 3);
    EventDispatcher::TriggerEvent(events.SDK_PLAY_VOICE_ERROR, "lost");
  };
  tell();
  EXPECT_THAT(TakeCalls(), ElementsAre("Voice:OnStartVoiceTalk()", "Voice:OnVoiceVolumeChange(7)",
                                       "Voice:OnConvertVoiceMessage(hello)", "Voice:OnPlayVoiceError(lost)"));
  DestroyNow(voice);
  tell();
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(VoiceWidget, GetsWhatWasSaidIntoItAndWhatWasSaidIntoNone) {
  LuaUIComponent &chat = AddVoice("Chat"), &friends = AddVoice("Friends");
  const auto talk = [&](const std::string& words) {
    for (const auto& [message, text] : {std::pair("VoiceMessage", words), {"EndTalk", "a.amr"}})
      Host::SendMessage("button", message, text);
    Step();
    return TakeCalls();
  };
  Run(friends, "voice:OnStartTalk()");
  EXPECT_THAT(talk("hello"), ElementsAre("Friends:OnConvertVoiceMessage(hello)"));
  EXPECT_THAT(talk("who?"),
              ElementsAre("Chat:OnConvertVoiceMessage(who?)", "Friends:OnConvertVoiceMessage(who?)"));
  Run(chat, "voice:OnStartTalk()");
  EXPECT_THAT(talk("me"), ElementsAre("Chat:OnConvertVoiceMessage(me)"));
  Run(friends, "voice:OnStartTalk()");
  Destroy(Ref(friends));
  EXPECT_THAT(talk("secret"), IsEmpty()) << "whoever is still there";
}

TEST_F(VoiceWidget, SilencesTheGameWhileAMessagePlays) {
  const bool& isSilent = AudioManager::Instance().isTempLoseVolume;
  const auto fetch = [](std::string_view id) {
    FileUtils::SaveBytes(test::DataPath(fmt::format("EngineVoice/{}.amr", id)), "voice");
  };
  Step();
  LuaUIComponent& voice = AddVoice();
  fetch("7");
  EXPECT_THAT(Run(voice, "voice:OnSDKPlayVoice('../7', '3000')"), Not(""));
  for (const char* time : {"", "-1", "3s", "4294967296"})
    EXPECT_THAT(Run(voice, fmt::format("voice:OnSDKPlayVoice('7', '{}')", time)), Not("")) << time;
  EXPECT_FALSE(isSilent);

  Run(voice, "voice:OnSDKPlayVoice('7', '3000')");
  EXPECT_TRUE(isSilent);
  Step(2);
  LuaUIComponent& other = AddVoice();
  fetch("8");
  Run(other, "voice:OnSDKPlayVoice('8', '4294967295')");
  Step(59);
  EXPECT_TRUE(isSilent);
  DestroyNow(panel);
  Step(2);
  EXPECT_FALSE(isSilent);
}
}  // namespace
