#include "audio/voice_manager.h"

#include "foundation/files/file_utils.h"
#include "foundation/system/system_config.h"
#include "platform/core/device.h"
#include "platform/files/files.h"
#include "platform/host/host_recorder.h"
#include "platform/scene/scene_object.h"
#include "standin/http/media_endpoints.h"
#include "support/data_path.h"
#include "support/file_probe.h"
#include "support/http_test.h"
#include "support/recording_sdk.h"

namespace {
using namespace platform;
using standin::MediaEndpoints;
using test::Lines, test::Raises;
using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

// With bytes that no text has.
const std::string Voice("#!AMR\n\0\xFF", 8);

struct Voices : test::HttpTest {
  Voices() { SetUpGame(); }
  void OnRestarted() override {
    HttpTest::OnRestarted();
    SetUpGame();
  }
  void SetUpGame() {
    SystemConfig::Instance().CfgNodeData.Set("voiceUrl", Url(MediaEndpoints::Voices));
    sdk = SceneObject::Create("sdk")->Add<test::RecordingSdk>();
    sent.clear();
  }

  void RestartOn(RuntimePlatform platform) {
    client.options.platform = static_cast<int>(platform);
    Restart();
  }

  void Record(const std::string& name) const { FileUtils::SaveBytes(PathOf(name), Voice); }
  std::string PathOf(const std::string& name) const { return DataFolder() / "EngineVoice" / name; }

  void End(std::string_view name, int32_t duration = 7) {
    const auto note = [this](std::string_view text) { sent.emplace_back(text); };
    VoiceManager::Instance().OnEndVoiceTalk("hello", name, duration, Action<std::string_view>::Unowned(note));
  }
  void Play(std::string_view id) {
    VoiceManager::Instance().OnDownloadAndPlayVoice(id);
    Run(Exchange);
  }

  static constexpr double Exchange = 0.6;  // for reading, signing, the request and what comes of it

  Ref<test::RecordingSdk> sdk;
  std::vector<std::string> sent;
};

TEST_F(Voices, AreSentWithATagAndPlayedByOthers) {
  MediaEndpoints endpoints(server);
  Record("a.amr");
  End("a.amr");
  EXPECT_THAT(sent, IsEmpty());
  Record("0/kept");
  VoiceManager::Instance().ClearFile();
  EXPECT_THAT(Files::List(PathOf("")), ElementsAre("0"));
  Run(Exchange);
  EXPECT_THAT(sent, ElementsAre("hello<vmsg=v1><vtime=7>"));

  Play("v1");
  EXPECT_EQ(Files::Read(PathOf("v1.amr")), Voice);
  EXPECT_THAT(sdk->TakeCalls(), ElementsAre(R"(GotyePlayVoiceMessage("/v1.amr", ""))"));

  server.TakeRequests();
  Play("v1");
  EXPECT_THAT(server.TakeRequests(), IsEmpty());
  EXPECT_THAT(sdk->TakeCalls(), ElementsAre(R"(GotyePlayVoiceMessage("/v1.amr", ""))"));

  Destroy(sdk);
  Play("v1");
  EXPECT_THAT(TakeLog(), IsEmpty());

  test::FileProbe probe;
  probe.Arm(test::FileFault::Locked);
  VoiceManager::Instance().ClearFile();
  EXPECT_TRUE(Files::Exists(PathOf("v1.amr"))) << "what can't be deleted stays";
}

TEST_F(Voices, WithoutAProperAnswerTheTextIsSentPlain) {
  struct Case {
    std::optional<std::string> reply;  // none is a refusal
    std::string text, line;
  };
  const Case cases[] = {
      {"0,abc123", "hello<vmsg=abc123><vtime=7>", "endVoiceCallback 3"},
      {"0,a,b", "hello", "endVoiceCallback 5 错误码：0"},
      {"12,abc", "hello", "endVoiceCallback 4 错误码：12"},
      {"oops,abc", "hello", "endVoiceCallback 5 错误码：oops"},
      {"", "hello", "endVoiceCallback 5 错误码："},
      {std::nullopt, "hello", "endVoiceCallback 2"},
  };
  std::optional<std::string> reply;
  server.Handle("/voice", [&](const standin::RecordedRequest&) { return reply; });
  Record("a.amr");
  for (const Case& row : cases) {
    SCOPED_TRACE(row.reply.value_or("none"));
    reply = row.reply;
    TakeInfo();
    End("a.amr");
    Run(Exchange);
    EXPECT_THAT(std::exchange(sent, {}), ElementsAre(row.text));
    EXPECT_THAT(TakeInfo(), testing::Contains(HasSubstr(row.line)));
    EXPECT_EQ(TakeLog().size(), row.reply ? 0 : 1);
  }
}

TEST_F(Voices, WithoutARecordingTheTextIsSentAtOnce) {
  FileUtils::SaveBytes(test::DataPath("secret"), "secret");
  for (const char* name : {"b.amr", "../secret", ""}) {
    SCOPED_TRACE(name);
    End(name);
    EXPECT_THAT(std::exchange(sent, {}), ElementsAre("hello"));
  }
  Run(Exchange);
  EXPECT_THAT(server.TakeRequests(), IsEmpty());
  EXPECT_THAT(TakeLog(), Lines("\"../secret\"", "\"\""));

  Files::MakeFolders(PathOf("folder"));
  End("folder");
  Run(Exchange);
  EXPECT_THAT(sent, ElementsAre("hello"));
  EXPECT_THAT(TakeLog(), Lines("folder"));
}

TEST_F(Voices, ForNobodyWhoIsLeftIsNoAnswer) {
  MediaEndpoints endpoints(server);
  Record("a.amr");
  const Ref<SceneObject> button = SceneObject::Create("button");
  const auto note = [this](std::string_view text) { sent.emplace_back(text); };
  VoiceManager::Instance().OnEndVoiceTalk("hello", "a.amr", 7, Action<std::string_view>::Of(button, note));
  Destroy(button);
  Run(Exchange);
  EXPECT_EQ(endpoints.GetVoices().size(), 1);
  EXPECT_THAT(sent, IsEmpty());

  // Nor for a world that has ended.
  server.HoldBack("/voice");
  End("a.amr");
  Play("v9");
  Restart();
  server.Release("/voice");
  Run(Exchange);
  EXPECT_THAT(sent, IsEmpty());
  EXPECT_THAT(sdk->TakeCalls(), IsEmpty());
  EXPECT_FALSE(Files::Exists(PathOf("v9.amr")));
}

// Ids come from other players.
TEST_F(Voices, AnIdMayHoldAnythingButAWayOutOfTheFolder) {
  const std::string odd = "a&action=put b+ü%41";
  server.Handle("/voice", [&](const standin::RecordedRequest&) { return "0,aGVsbG8="; });
  Play(odd);
  EXPECT_EQ(Files::Read(PathOf(odd + ".amr")), "hello");
  EXPECT_THAT(sdk->TakeCalls(), ElementsAre(HasSubstr("/" + odd + ".amr")));
  const std::vector<standin::RecordedRequest> requests = server.TakeRequests();
  ASSERT_EQ(requests.size(), 1);
  EXPECT_THAT(requests[0].query, testing::EndsWith("&chat_id=a%26action%3Dput%20b%2B%C3%BC%2541"));
  EXPECT_EQ(requests[0].body, std::string(5, '\0'));

  const std::string_view hostile[] = {"", ".", "..", "../a", "a/b", "a\\b", "/a", "C:a", {"a\0b", 3}};
  for (const std::string_view id : hostile) {
    SCOPED_TRACE(id);
    EXPECT_THAT([&] { Play(id); }, Raises("the name"));
  }
  Run(Exchange);
  EXPECT_THAT(server.TakeRequests(), IsEmpty());
  EXPECT_THAT(sdk->TakeCalls(), IsEmpty());
  EXPECT_THAT(Files::List(PathOf("")), ElementsAre(odd + ".amr"));
}

TEST_F(Voices, WhatIsNotFetchedWholeLeavesNoFileAndTheHostSaysSo) {
  std::optional<std::string> reply;
  server.Handle("/voice", [&](const standin::RecordedRequest&) { return reply; });
  for (const char* text : {"", "0", "1,aGVsbG8=", "0,no Base64!"}) {
    SCOPED_TRACE(text);
    reply = text;
    Play("v1");
    EXPECT_EQ(TakeLog().size(), 1);
    EXPECT_EQ(sdk->TakeCalls().size(), 1);
  }
  reply = "0,";
  Play("v1");
  server.SetFault("/voice", {.cutAfter = 4});
  reply = "0,aGVsbG8=";
  Play("v1");
  EXPECT_THAT(TakeLog(), Lines("/voice?"));
  EXPECT_THAT(Files::List(PathOf("")), IsEmpty());
}

TEST_F(Voices, LieWhereTheHostOfThePlatformFindsThem) {
  struct Case {
    RuntimePlatform platform;
    std::string file;
  };
  const Case cases[] = {{RuntimePlatform::WindowsPlayer, "EngineVoice/v1.wav"},
                        {RuntimePlatform::IPhone, "inner/EngineVoice/v1.amr"}};
  MediaEndpoints endpoints(server);
  endpoints.KeepVoice(Voice);
  for (const Case& row : cases) {
    RestartOn(row.platform);
    SystemConfig::Instance().RuntimeResourcePath = DataFolder() / "inner/";
    Play("v1");
    EXPECT_EQ(Files::Read(test::DataPath(row.file)), Voice);
    EXPECT_THAT(sdk->TakeCalls(), ElementsAre(R"(GotyePlayVoiceMessage("/v1.amr", ""))"));
  }
}

TEST_F(Voices, AreRecordedByTheActivityToo) {
  TakeInfo();
  VoiceManager::CallVoiceSdk();
  EXPECT_THAT(TakeInfo(), testing::Contains(HasSubstr("[Chat]platform = Android")));
  VoiceManager::OnStopTalk();
  VoiceManager::OnCancelTalk();
  std::vector<std::string> calls;
  for (const HostCall& call : HostRecorder::Instance().TakeCalls()) calls.push_back(call.ToString());
  EXPECT_THAT(calls, ElementsAre("activity.startTalk()", "activity.stopTalk()", "activity.cancelTalk()"));

  HostRecorder::Instance().MarkMissing(HostRecorder::Activity, "startTalk");
  VoiceManager::CallVoiceSdk();
  EXPECT_THAT(TakeLog(), Lines("CallVoiceSdk  exception stack trace = "));

  RestartOn(RuntimePlatform::IPhone);
  VoiceManager::CallVoiceSdk();
  VoiceManager::OnStopTalk();
}
}  // namespace
