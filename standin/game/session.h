#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "standin/game/connection.h"

namespace standin {
// One login to the game, from its entry to the next. It outlives the connections that it has one by one.
class Session {
 public:
  Session(std::shared_ptr<Connection> connection, std::string key);
  ~Session() { connection->Close(); }

  // The key by which the client is known again.
  const std::string& Key() const { return key; }
  bool IsOn(const Connection& other) const { return connection.get() == &other; }

  // The number of the client's next message; the entry is 1.
  uint32_t TakeNumber() { return ++received; }
  uint32_t NextNumber() const { return received + 1; }
  void SetNextNumber(uint32_t number) { received = number - 1; }

  // Sends a message. If it is one that the client counts, it is kept, and sent again if it gets lost.
  void Send(const std::string& body);
  // The old connection is closed, whatever of it is unread.
  void MoveTo(std::shared_ptr<Connection> newConnection);
  // Sends all again behind the first so many that the client has counted. Raises if it can't have as many.
  void Replay(uint32_t clientCount);

 private:
  std::shared_ptr<Connection> connection;
  const std::string key;
  uint32_t received = 0;
  std::vector<std::string> counted;
};
}  // namespace standin
