#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/net/socket.h"
#include "standin/game/connection.h"
#include "standin/game/port.h"

namespace standin {
// The two ports and all connections to them.
class Network {
 public:
  using Receive = std::function<void(const std::shared_ptr<Connection>& from, const Frame& frame)>;

  explicit Network(Receive receive) : receive(std::move(receive)) {}

  // Takes what comes and sends what waits, until nothing is under way between the servers and their clients.
  // Raises after ten seconds.
  void Settle();

  bool IsToLogin(const Connection& connection) const {
    return connection.GetPorts().server == loginPort.Number();
  }
  // Raises if nobody has ever connected.
  Connection& Newest() const;
  // Opens both ports, or closes them: then connections are refused.
  void Listen(bool on);

  Port loginPort;
  Port gamePort;

 private:
  using Clients = std::vector<platform::Socket::State>;

  void Pump();
  void Accept();
  void ReceiveFrom(const std::shared_ptr<Connection>& connection) const;
  std::string Awaits(const Clients& clients) const;

  const FrameCodec codec;
  const Receive receive;
  std::vector<std::shared_ptr<Connection>> connections;
  int connectionCount = 0;
};
}  // namespace standin
