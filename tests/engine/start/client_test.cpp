#include <thread>

#include "platform/core/clock.h"
#include "platform/core/device.h"
#include "platform/core/display.h"
#include "platform/core/pool.h"
#include "platform/core/random.h"
#include "platform/files/files.h"
#include "platform/files/settings.h"
#include "platform/scene/scene.h"
#include "support/data_path.h"
#include "support/world_test.h"

namespace engine {
namespace {
using namespace platform;
using test::Lines, test::Raises;

struct Clients : test::WorldTest {
  void RestartWith(std::vector<std::string_view> arguments) {
    client.options.Parse(arguments);
    Restart();
  }
};

TEST_F(Clients, PlayTheSampleContentAndStartAgainOnTheSameData) {
  client.options.firstScene = "camp";
  std::vector<int> draws;
  for (int start = 0; start < 2; ++start) {
    RestartWith({"--frames", "30", "--seed", "7", "--platform", "7"});
    EXPECT_EQ(Settings::GetInt("starts", 0), start);
    Settings::SetInt("starts", start + 1);
    draws.push_back(Random::Engine().Int(0, INT32_MAX));
    while (!client.IsOver()) client.Step();

    EXPECT_NEAR(Scenes::Find("Lantern(Clone)")->GetTransform().GetLocalEulerAngles().y, 45, 0.01);
    EXPECT_TRUE(Device::Instance().isEditor);
    client.ShutDown();
    EXPECT_THAT(TakeInfo(), Lines("Welcome", "hangs over the Gate", "Good night"));
  }
  EXPECT_EQ(draws[0], draws[1]);
}

TEST_F(Clients, AScriptThatDoesNotCompileCostsOneLineAndTheFramesGoOn) {
  Files::MakeFolders(test::DataPath("resources/scripts"));
  Files::Write(test::DataPath("resources/scripts/bad.text"), "\nif then");
  Files::Write(test::DataPath("resources/one.scene"),
               R"({"children": [{"components": [{"type": "ScriptRunner", "fields": {"script": "bad"}}]}]})");
  client.options.firstScene = "one";
  RestartWith({"--content", DataFolder().string()});
  Step(FrameSeconds, 3);
  EXPECT_THAT(TakeLog(), Lines("bad.lua:2: unexpected symbol near 'then'"));
}

TEST_F(Clients, WrongOptionsAndMissingFoldersRaiseOneLine) {
  const std::pair<std::vector<std::string_view>, const char*> cases[] = {
      {{"--quick"}, "unknown option \"--quick\""},
      {{"--frames"}, "--frames needs a value"},
      {{"--frames", "-1"}, "--frames cannot be \"-1\""},
      {{"--seed", "7x"}, "--seed cannot be \"7x\""},
      {{"--platform", "99999999999"}, "--platform cannot be"},
      {{"--content", "nowhere"}, "there is no content folder \"nowhere\""},
      {{"--data", "nowhere"}, "there is no data folder \"nowhere\""},
  };
  const ClientOptions sound = client.options;
  for (const auto& [arguments, words] : cases) {
    const auto restart = [&, &arguments = arguments] { RestartWith(arguments); };
    EXPECT_THAT(restart, Raises(words));
    client.options = sound;
  }
}

using ClientThreads = Clients;

TEST_F(ClientThreads, AFastFrameWaitsForAnswersAndStepsByTheTargetRate) {
  Display::Instance().targetFrameRate = 50;
  double answeredAt = 0;
  Pool::Run([] { std::this_thread::sleep_for(std::chrono::milliseconds(20)); },
            [&] { answeredAt = Clock::RealTime(); });
  client.Step();
  EXPECT_EQ(answeredAt, 0.02);
}

TEST_F(Clients, InRealTimeNoFrameComesEarly) {
  RestartWith({"--real-time"});
  Display::Instance().targetFrameRate = 500;
  for (int frame = 0; frame < 5; ++frame) client.Step();
  EXPECT_GE(Clock::RealTime(), 0.00999);
}
}  // namespace
}  // namespace engine
