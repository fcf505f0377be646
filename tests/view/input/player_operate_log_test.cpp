#include "view/input/player_operate_log.h"

#include <sstream>

#include "engine/core/entity/entity_mgr.h"
#include "foundation/system/system_config.h"
#include "net/proxy/local_proxy.h"
#include "platform/core/clock.h"
#include "platform/core/device.h"
#include "platform/input/mouse.h"
#include "platform/input/touches.h"
#include "view/camera/camera_test.h"
#include "view/input/finger_response.h"
#include "view/input/mouse_response.h"

namespace view {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class OperateLog : public CameraTest {
 protected:
  OperateLog() { ServerProxy::Switch(server); }

  // The player comes, and the log opens.
  void Begin() {
    EntityMgr::Instance().SetCurrentEntity(player);
    PlayerOperateLog::GetInstance().SetPlayerOperateLogOpen(true);
    TakeTexts();
  }
  // The texts that the server has got since the last call, and still gets within the next frames.
  std::vector<std::string> TakeTexts(int frames = 6) {
    Step(0.3, frames);
    return std::exchange(server.texts, {});
  }
  // The same without the times, as "DOWN1:640,300 UP1:640,300".
  std::string TakeRecords() {
    std::vector<std::string> records;
    std::stringstream texts(fmt::format("{}", fmt::join(TakeTexts(), "")));
    for (std::string record; std::getline(texts, record, '@');)
      records.push_back(record.substr(0, record.rfind(',')));
    return fmt::format("{}", fmt::join(records, " "));
  }

  Entity player;

 private:
  struct Server : LocalProxy {
    void RpcCall(std::string_view function, const List& arguments) override {
      EXPECT_EQ(function, "write_client_log_req");
      EXPECT_EQ(arguments.size(), 1u);
      texts.push_back(arguments.at(0).As<std::string>());
    }
    std::vector<std::string> texts;
  } server;
};

TEST_F(OperateLog, BeginsWithTheDeviceAndWhatWasForced) {
  using namespace std::chrono_literals;
  WallClock::Set(WallClock::Utc(4h + 31min + 500ms), 8h);
  PlayerOperateLog& log = PlayerOperateLog::GetInstance();
  log.Click({1, 2});
  log.AddPlayerOperateLog("shop", "closed", false);
  log.AddPlayerOperateLog("shop", "sword,2", true);
  log.AddPlayerOperateLog("CLICK", "here", true);
  log.SetPlayerOperateLogOpen(true);
  EXPECT_THAT(TakeTexts(), IsEmpty()) << "nobody is there to send them";
  EntityMgr::Instance().SetCurrentEntity(player);
  log.SetPlayerOperateLogOpen(false);
  EXPECT_THAT(TakeTexts(), IsEmpty());
  log.SetPlayerOperateLogOpen(true);
  const Device& device = Device::Instance();
  EXPECT_THAT(TakeTexts(),
              ElementsAre(fmt::format("DEVICE_INFO:{},{},12:31:00-500@SCREENSIZE:1280,720,12:31:00-500@"
                                      "shop:sword,2,12:31:00-500@CLICK:0,0,12:31:00-500@",
                                      device.model, device.memoryMb)));
}

TEST_F(OperateLog, GoesOutOnceASecondInBatchesOfTheConfiguredSize) {
  EntityMgr::Instance().SetCurrentEntity(player);
  const struct {
    const char* configured;
    std::vector<int> sizes;
  } cases[] = {{"", {10, 10, 7}}, {"many", {10, 10, 7}}, {"20", {20, 7}}, {"0", {}}, {"-1", {}}};
  for (const auto& [configured, sizes] : cases) {
    SystemConfig::Instance().CfgNodeData.Set("SendPlayerLogNum", configured);
    PlayerOperateLog log;  // has two records
    for (int i = 0; i < 25; ++i) log.AddPlayerOperateLog("step", std::to_string(i), true);
    log.SetPlayerOperateLogOpen(true);
    std::vector<int> got;
    for (int second = 0; second < 5; ++second) {
      const std::vector<std::string> texts = TakeTexts(3);
      if (texts.empty()) continue;
      ASSERT_EQ(texts.size(), 1u);
      got.push_back(static_cast<int>(std::ranges::count(texts[0], '@')));
    }
    EXPECT_EQ(got, sizes) << configured;
  }
}

// The third record is too long for any call, so it goes alone: the network refuses it.
TEST_F(OperateLog, SendsALongBatchInSeveralCalls) {
  constexpr size_t LongestText = UINT16_MAX;
  Begin();
  for (const size_t length : {20'000, 30'000, 70'000, 20'000, 100})
    PlayerOperateLog::GetInstance().AddPlayerOperateLog("note", std::string(length, 'x'), false);
  std::vector<std::string> texts = TakeTexts();
  EXPECT_EQ(std::erase_if(texts, [](const std::string& text) { return text.size() > LongestText; }), 1u);
  size_t records = 0;
  for (const std::string& text : texts) {
    EXPECT_TRUE(text.starts_with("note:x") && text.ends_with('@'));
    records += std::ranges::count(text, '@');
  }
  EXPECT_EQ(records, 4u);
}

TEST_F(OperateLog, TellsWhatFingersDo) {
  camera.GetOwner().Add<FingerResponse>();
  Begin();
  Touches& touches = Touches::Instance();
  touches.Press(0, {640, 300});
  Step();
  touches.Press(3, {100.5f, 200});
  Step(0.3);
  touches.Move(3, {100.5f, 220});
  Step();
  touches.Release(3);
  Step();
  touches.Release(0);
  Step();
  EXPECT_EQ(TakeRecords(),
            "DOWN1:640,300 DOWN2:100.5,200 DRAG2:100.5,220 UP2:100.5,220 UP1:640,300 CLICK:640,300");

  touches.Press(0, {640, 300});
  Step();
  touches.Move(0, {640, 400});
  touches.Release(0);
  Step();
  EXPECT_EQ(TakeRecords(), "DOWN1:640,300 UP1:640,400") << "a swipe is no click";
}

TEST_F(OperateLog, TellsWhatTheMouseDoesWithTheButtonForTheGround) {
  camera.GetOwner().Add<MouseResponse>();
  Begin();
  Mouse& mouse = Mouse::Instance();
  for (const size_t button : {0, 1}) {
    mouse.MoveTo({640, 300});
    mouse.Press(button);
    Step(0.3);
    mouse.MoveTo({660, 300});
    Step(0.3);
    mouse.Release(button);
    Step();
  }
  EXPECT_EQ(TakeRecords(), "DOWN1:640,300 DRAG1:660,300 UP1:660,300 CLICK:660,300");
}

TEST_F(OperateLog, KeepsFewOfTheStepsOfADrag) {
  PlayerOperateLog::GetInstance().Drag1({500, 0});  // counts for nothing, since the log is closed
  Begin();
  const struct {
    float seconds, pixels;  // since the step before
    const char* record;
  } steps[] = {
      {1, 100, ""},  // the log was opened while the finger was down
      {0.3f, 10, ""}, {0.3f, 10.5f, "DRAG1:120.5,0"}, {0.1f, 50, ""}, {0.3f, 5, ""},
      {0.3f, 8, ""},  {0.3f, 11, "DRAG1:194.5,0"},
  };
  std::string expected;
  Vector2 place;
  for (const auto& [seconds, pixels, record] : steps) {
    Step(seconds);
    place.x += pixels;
    PlayerOperateLog::GetInstance().Drag1(place);
    if (*record) expected += fmt::format("{}{}", expected.empty() ? "" : " ", record);
  }
  PlayerOperateLog::GetInstance().Up1(place);
  Step(1);
  PlayerOperateLog::GetInstance().Drag1({});
  EXPECT_EQ(TakeRecords(), expected + " UP1:194.5,0");
}
}  // namespace
}  // namespace view
