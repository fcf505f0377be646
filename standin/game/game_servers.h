#pragma once

#include <cstdint>
#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

#include "standin/game/client_message.h"

namespace standin {
// A login server and a game server on free ports of the loopback, and the script that tells what happens in
// the game. docs/servers.md shows what it can do. They have no thread and no clock of their own, need the
// client's world, and serve only clients of this process.
//
// `Exchange` raises a script's error, with its file and line, and a `ProtocolError` for what no client may
// send.
class GameServers {
 public:
  // Takes the entity definitions and the server scripts of a built content.
  explicit GameServers(std::string contentFolder);
  ~GameServers();

  // On 127.0.0.1.
  uint16_t LoginPort() const;

  // Starts a script beside those that run. In an error its lines count from that of the call.
  void Run(std::string_view script, std::source_location place = std::source_location::current());
  // Runs a server script of the content, such as "connection".
  void RunFile(std::string_view name);

  // The servers' turn, once a frame. The clocks stand until no connect is under way, and all that either side
  // has sent has arrived or meets a reader that has stopped.
  void Exchange();

  // All messages that have arrived since the last call.
  std::vector<ClientMessage> TakeReceived();

 private:
  class Site;

  const std::unique_ptr<Site> site;
};
}  // namespace standin
