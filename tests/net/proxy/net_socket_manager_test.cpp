#include "net/proxy/net_socket_manager.h"

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "net/proxy/local_proxy.h"
#include "net/proxy/remote_proxy.h"
#include "platform/core/clock.h"
#include "support/game_test.h"

namespace {
using std::string;
using testing::ElementsAre, testing::IsEmpty;

constexpr const char* Ask = "CSCALL_ON_RECONNECT_ASK";
constexpr const char* Lost = "CSCALL_ON_CONNECTION_LOST";
constexpr const char* Succeeded = "CSCALL_ON_RECONNECT_SUCCEEDED";

// Each attempt meets the same answer at once.
class ReconnectPolicy : public test::GameTest {
 protected:
  struct Servers : LocalProxy {
    void ReConnect() override {
      notes.push_back(fmt::format("{}", static_cast<int>(platform::Clock::RealTime() - lastEvent)));
      Raise(answer);
    }
    void Raise(const string RPCEvents::*event) {
      lastEvent = platform::Clock::RealTime();
      EventDispatcher::TriggerEvent(RPCEvents::Instance().*event);
    }
    void NoteFunction(std::string_view function) { notes.emplace_back(function); }

    const string RPCEvents::*answer = &RPCEvents::ReConnectFailed;
    double lastEvent = 0;
    std::vector<string> notes;
  };

  ReconnectPolicy() {
    Step(0);
    ServerProxy::Switch(servers);
    using Function = decltype(NetSocketManager::CallFunction)::Callback;
    NetSocketManager::CallFunction.Set(Function::Of<&Servers::NoteFunction>(&servers));
  }

  static void Switch(bool enable, bool silent) {
    NetSocketManager::GetInstance().IsEnableReconnect(enable);
    NetSocketManager::GetInstance().silentReConnect = silent;
  }

  // What follows the event within that time: attempts, as the whole seconds since the event before, and
  // functions of the scripts.
  std::vector<string> After(const string RPCEvents::*event, double seconds = 100) {
    servers.Raise(event);
    Step(0.125, static_cast<int>(seconds * 8));
    return std::exchange(servers.notes, {});
  }

  Servers servers;
};

TEST_F(ReconnectPolicy, TriesSilentlyUntilOnlyASuccessRefillsTheRetries) {
  EXPECT_THAT(After(&RPCEvents::NetStatusEventClose), IsEmpty());  // nobody has asked for the policy yet
  Switch(true, true);
  EXPECT_THAT(After(&RPCEvents::NetStatusEventClose), ElementsAre("1", "11", "11", "11", "11", "11", Ask));
  EXPECT_THAT(After(&RPCEvents::NetStatusEventClose), ElementsAre("1", Ask));
  servers.answer = &RPCEvents::ReConnectSucceeded;
  EXPECT_THAT(After(&RPCEvents::NetStatusEventClose), ElementsAre("1", Succeeded));
  EXPECT_THAT(After(&RPCEvents::ReConnectFailed), ElementsAre("11", Succeeded));
  servers.answer = &RPCEvents::ReConnectRejected;
  EXPECT_THAT(After(&RPCEvents::NetStatusEventClose), ElementsAre("1", Lost));
}

TEST_F(ReconnectPolicy, LeavesAllElseToTheScripts) {
  for (const bool silent : {false, true}) {
    Switch(false, silent);
    EXPECT_THAT(After(&RPCEvents::NetStatusEventClose), ElementsAre(Lost));
    EXPECT_THAT(After(&RPCEvents::ReConnectFailed), ElementsAre(Lost));
  }
  Switch(true, false);
  EXPECT_THAT(After(&RPCEvents::NetStatusEventClose), ElementsAre(Ask));
  EXPECT_THAT(After(&RPCEvents::ReConnectFailed), ElementsAre(Ask));

  NetSocketManager::CallFunction.Reset();
  EXPECT_THAT(After(&RPCEvents::ReConnectRejected), IsEmpty()) << "before there are scripts";
}

TEST_F(ReconnectPolicy, AwaitsTheOutcomeOfAConnectThatIsUnderWay) {
  constexpr int RefusingPort = 1;
  Switch(true, true);
  servers.answer = &RPCEvents::ReConnectSucceeded;
  servers.Raise(&RPCEvents::NetStatusEventClose);
  RemoteProxy::Instance().worker.Connect("127.0.0.1", RefusingPort, nullptr);
  Step(1.5);
  EXPECT_THAT(servers.notes, IsEmpty());
  for (int frame = 0; frame < 3; ++frame) {
    Settle();
    Step(0.25);
  }
  EXPECT_THAT(servers.notes, IsEmpty());
  Step(0.5);
  EXPECT_THAT(servers.notes, ElementsAre("2", Succeeded));
}

TEST_F(ReconnectPolicy, DropsTheRetriesThatWaitAtTheReturnToTheLogin) {
  Switch(true, true);
  After(&RPCEvents::ReConnectFailed, 5);
  After(&RPCEvents::ReConnectFailed, 5);
  NetSocketManager::GetInstance().OnReturnLogin();
  EXPECT_THAT(After(&RPCEvents::NetStatusEventEnd), IsEmpty());

  After(&RPCEvents::NetStatusEventClose, 0.5);
  NetSocketManager::GetInstance().OnReturnLogin();
  servers.answer = &RPCEvents::ReConnectRejected;
  EXPECT_THAT(After(&RPCEvents::NetStatusEventEnd), ElementsAre("0", Lost));
}
}  // namespace
