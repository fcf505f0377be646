#pragma once

#include <string>
#include <vector>

#include "demo/entity_listener.h"
#include "support/sample_definitions.h"
#include "support/server_test.h"

namespace test {
// A client with the sample definitions, before the stand-in servers.
class ConnectionTest : public ServerTest {
 protected:
  ConnectionTest() {
    LoadSampleDefinitions();
    platform::SceneObject::Create("connection")->Add<demo::ConnectionPump>();
    Step(0);  // starts the clock of the timers
  }

  // Connects to the login server, logs in and is handed over. The server's script must wait for the entry.
  void Enter() {
    ConnectToLogin();
    ServerProxy::Instance().Login("ann", "swordfish", "");
    Play(FrameSeconds, 6);
  }
  void ConnectToLogin() {
    ServerProxy::Instance().Connect("127.0.0.1", servers.LoginPort(), nullptr);
    Play(FrameSeconds, 3);
    ASSERT_TRUE(ServerProxy::Connected());
  }

  static void Call(std::string_view method, platform::List arguments = {}) {
    ServerProxy::Instance().RpcCall(method, arguments);
  }
  // All that the servers have read since the last time, as "count_req(7)".
  std::vector<std::string> Received() {
    std::vector<std::string> received;
    for (const standin::ClientMessage& message : servers.TakeReceived())
      received.push_back(message.ToString());
    return received;
  }

  demo::EntityListener listener;
};
}  // namespace test
