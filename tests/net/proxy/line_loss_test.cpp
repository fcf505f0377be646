#include <numeric>

#include "foundation/text/format.h"
#include "net/proxy/connection_test.h"
#include "platform/core/clock.h"
#include "support/chance.h"

namespace {
using namespace test;
using platform::List;
using testing::AnyOf, testing::HasSubstr;

constexpr std::string_view Game = R"(
  start(function() while true do wait_for("entry") player = attach("Avatar", {name = "Ann"}) end end)
  on("relogin", function()
    local disturb = at_relogin
    at_relogin = nil
    if disturb then disturb() end
  end)
)";

// {} stands for a number of bytes. There may be no line.
constexpr std::string_view Disturbances[] = {
    "pcall(line.cut, {})",
    "pcall(line.stop_reading, {})",
    "pcall(line.deliver_byte_by_byte)",
    "pcall(line.fall_silent)",
    "function at_relogin() line.cut({}) end",
    "function at_relogin() line.stop_reading({}) end",
    "server.answer('relogin', 1)",
    "server.listen(false)",
    "server.listen(true)",
};

// Both sides send numbered messages over a line that breaks at any byte, and the client comes back whenever
// it likes, also where nothing is broken.
class LineLoss : public ConnectionTest {
 protected:
  LineLoss() {
    const auto hear = [this](std::string_view, const List& arguments) {
      EXPECT_EQ(arguments.at(0).As<int>(), heard++);
      if (!isCalm && OneIn(3)) Act();
    };
    EventDispatcher::AddEventListener(RPCEvents::Instance().RPCResp,
                                      platform::Action<std::string_view, const List&>::Unowned(hear));
    ServerProxy::Instance().enableTimeout(true);
    servers.Run(Game);
  }

  void PlayGame(int seed) {
    Begin(seed);
    bool isBack = true;
    for (int64_t turns = random.Below(100); isBack && turns > 0; --turns) {
      Act();
      if (OneIn(4)) Disturb();
      if (OneIn(2)) isBack = PlayOn(OneIn(50) ? 31 : FrameSeconds);
    }
    CalmDown();
    Check(isBack && ComeBack());
  }

 private:
  void Begin(int seed) {
    CalmDown();
    Play(FrameSeconds, 4);  // ends what the last game has left behind
    Enter();
    servers.TakeReceived();
    TakeLog();
    random.Seed(seed);
    asked.clear();
    reconnects = 0;
    told = heard = 0;
    isCalm = false;
  }

  bool OneIn(int count) { return random.Below(count) == 0; }

  // May be called from inside the handling of a message.
  void Act() {
    ServerProxy& proxy = ServerProxy::Instance();
    switch (random.Below(10)) {
      case 0: return ReConnect();
      case 1: return proxy.Disconnect();
      case 2: proxy.pauseHandleData = !proxy.pauseHandleData; return;
      case 3: return platform::Clock::SetTimeScale(OneIn(4) ? 0 : 1);
      case 4: return platform::RunningClock::Spend(0.02);  // ends the frame's share of messages
      case 5:
      case 6: return Tell();
      default: return Ask();
    }
  }

  void Disturb() {
    const auto place = random.Below(std::size(Disturbances));
    const auto bytes = random.Below(OneIn(2) ? 100 : 2000);
    servers.Run(fmt::format(fmt::runtime(Disturbances[place]), bytes));
  }

  void Tell() {
    for (int64_t count = random.Below(5); count >= 0; --count)
      servers.Run(fmt::format("player:call('count_resp', {})", told++));
  }

  void Ask() {
    const auto number = static_cast<int32_t>(asked.size());
    constexpr size_t HeadLength = 6;
    size_t length = 0;
    switch (random.Below(3)) {
      case 0: Call("count_req", {number}); break;
      case 1: ServerProxy::Instance().Move(0, 0, 0, number, 0, 0); break;
      default:
        length = random.Below(OneIn(50) ? 60'000 : OneIn(8) ? 20'000 : 200);  // a few fit in no cache
        Call("say_req", {fmt::format("{:<{}}", number, length)});
    }
    asked.push_back((HeadLength + length) / SendCache::CACHE_PAGE_LEN + 1);
  }

  void ReConnect() {
    ++reconnects;
    ServerProxy::Instance().ReConnect();
  }

  // False once the client cannot come back, since it no longer has all that the server lacks.
  bool PlayOn(double seconds = FrameSeconds) {
    Play(seconds);
    bool isRejected = false;
    for (const std::string& line : TakeLog()) {
      EXPECT_THAT(line, AnyOf(HasSubstr("ReConnectResp::Error:"), HasSubstr("服务器已正在连接中"),
                              HasSubstr("too long to be sent again")));
      isRejected |= line.find("ReConnectResp::Error:0") != line.npos;
    }
    return !isRejected;
  }

  bool ComeBack() {
    bool isBack = true;
    for (int frame = 0; isBack && frame < 10; ++frame) {
      if (frame == 4) ReConnect();  // by now a connect that was under way is over
      Ask();
      isBack = PlayOn();
    }
    return isBack;
  }

  void CalmDown() {
    isCalm = true;
    ServerProxy::Instance().pauseHandleData = false;
    platform::Clock::SetTimeScale(1);
    servers.Run("at_relogin = nil server.listen(true) server.answer('relogin', 0)");
  }

  void Check(bool isBack) {
    std::vector<standin::ClientMessage> read = servers.TakeReceived();
    const auto isRelogin = [](const auto& message) {
      return message.name == "relogin" && message.number == 0;
    };
    while (!isBack && !isRelogin(read.back())) read.pop_back();  // behind a relogin in vain, all is void
    size_t count = 0;
    for (const standin::ClientMessage& message : read) {
      if (message.number == 0 || message.name == "entry" || message.name == "relogin") continue;
      const platform::Value& number = message.arguments.at(message.name == "move" ? 3 : 0);
      ASSERT_EQ(std::stoul(foundation::ToText(number)), count++) << message.name;
    }

    if (isBack) {
      EXPECT_EQ(count, asked.size());
      EXPECT_EQ(heard, told);
    } else {
      EXPECT_GT(std::accumulate(asked.begin() + count, asked.end(), reconnects),
                SendCache::CACHE_PACKAGE_COUNT_MAX);
    }
  }

  platform::Random random{0};
  bool isCalm = false;
  std::vector<size_t> asked;  // the pages that each takes in the cache
  size_t reconnects = 0;      // each takes one page at most
  int told = 0;
  int heard = 0;
};

// A seed is a game, and gives the same one every time.
TEST_F(LineLoss, LosesAndDoublesNothing) {
  PlaySeeds("LINE_LOSS_ROUNDS", 30, [this](int seed) { EXPECT_NO_THROW(PlayGame(seed)); });
}
}  // namespace
