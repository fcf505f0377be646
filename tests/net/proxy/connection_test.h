#pragma once

#include <string>
#include <vector>

#include "engine/core/update/update_register.h"
#include "net/proxy/network_notes.h"
#include "net/proxy/remote_proxy.h"
#include "support/sample_definitions.h"
#include "support/server_test.h"

namespace test {
// A client with the sample definitions, before the stand-in servers.
class ConnectionTest : public ServerTest {
 protected:
  ConnectionTest() {
    LoadSampleDefinitions();
    UpdateRegister::GetInstance().RegisterUpdate("Connection", platform::Action<>::Of<&Pump>());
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

  NetworkNotes notes;

 private:
  // What a client that boots has from its engine driver.
  static void Pump() {
    ServerProxy::Instance().Process();
    ServerProxy::Instance().Update();
  }
};
}  // namespace test
