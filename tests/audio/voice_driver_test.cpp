#include "audio/voice_driver.h"

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "platform/host/host.h"
#include "platform/scene/scene_object.h"
#include "support/game_test.h"

namespace {
using namespace platform;

struct VoiceDriverTest : test::GameTest {
  VoiceDriverTest() {
    const ChatEvents& names = ChatEvents::Instance();
    SceneObject::Create("Voice")->Add<VoiceDriver>();
    EventDispatcher::AddEventListener(names.SDK_START_TALK, Action<>::Unowned([this] {
                                        heard.push_back(ChatEvents::Instance().SDK_START_TALK);
                                      }));
    for (const std::string& name : {names.SDK_VOICE_MESSAGE, names.SDK_START_PLAY_VOICE, names.SDK_TALK_ERROR,
                                    names.SDK_PLAY_VOICE_ERROR}) {
      const auto note = [this, name](std::string_view text) {
        heard.push_back(fmt::format("{} {}", name, text));
      };
      EventDispatcher::AddEventListener(name, Action<std::string_view>::Unowned(note));
    }
    const auto noteVolume = [this](int32_t volume) { heard.push_back(fmt::format("volume {}", volume)); };
    EventDispatcher::AddEventListener(names.SDK_VOICE_VOLUME, Action<int32_t>::Unowned(noteVolume));
    const auto noteEnd = [this](std::string_view name, int32_t duration) {
      heard.push_back(fmt::format("end of '{}', {}", name, duration));
    };
    EventDispatcher::AddEventListener(names.SDK_END_TALK,
                                      Action<std::string_view, int32_t>::Unowned(noteEnd));
  }

  std::vector<std::string> Send(const std::string& message, std::optional<std::string> text) {
    Host::SendMessage("Voice", message, std::move(text));
    Step();
    return std::exchange(heard, {});
  }

  std::vector<std::string> heard;
};

TEST_F(VoiceDriverTest, PostsWhatTheRecorderSays) {
  struct Case {
    std::string message;
    std::optional<std::string> text;
    std::vector<std::string> events;
  };
  const ChatEvents& names = ChatEvents::Instance();
  const Case cases[] = {
      {"StartTalk", std::nullopt, {names.SDK_START_TALK}},
      {"VoiceMessage", "hello", {names.SDK_VOICE_MESSAGE + " hello"}},
      {"PlayVoice", "/v1.amr", {names.SDK_START_PLAY_VOICE + " /v1.amr"}},
      {"TalkError", "7", {names.SDK_TALK_ERROR + " 7"}},
      {"PlayVoiceError", "8", {names.SDK_PLAY_VOICE_ERROR + " 8"}},
      {"VoiceVolume", "30", {"volume 30"}},
      {"VoiceVolume", "loud", {}},
      {"EndTalk", "a.amr<vtime=15>", {"end of 'a.amr', 15"}},
      {"EndTalk", "a.amr<vtime=1<vtime=5>", {"end of 'a.amr', 0"}},
      {"EndTalk", "a.amr<vtime=ab>", {"end of 'a.amr', 0"}},
      {"EndTalk", "a.amr<vtime=", {"end of 'a.amr', 0"}},
      {"EndTalk", "a.amr", {"end of 'a.amr', 0"}},
      {"EndTalk", "", {"end of '', 0"}},
  };
  for (const Case& row : cases) {
    SCOPED_TRACE(row.message + ' ' + row.text.value_or("-"));
    EXPECT_EQ(Send(row.message, row.text), row.events);
  }
}
}  // namespace
