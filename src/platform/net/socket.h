#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/worker.h"
#include "platform/net/held_answer.h"

namespace platform {
// One TCP connection, from its connect to its end, and never reused. Any thread may use it; it must outlive
// whoever receives.
class Socket {
 public:
  struct Endpoint {
    std::string address;  // numeric
    uint16_t port = 0;
    bool isIPv6 = false;
  };

  // All endpoints that the name stands for, in order. Blocks, and raises for an unknown host.
  static std::vector<Endpoint> Resolve(std::string_view host, uint16_t port);

  // Connects to the first endpoint that answers, while the caller goes on. Each gets 15 seconds.
  // `Mailbox::Settle` waits for the end.
  explicit Socket(const std::vector<Endpoint>& endpoints);
  ~Socket();

  bool IsConnecting() const;
  // False once `Close` was called or a send has failed. The peer's end is told by `Receive` alone.
  bool IsConnected() const;
  // The endpoint that answered, once connected.
  const Endpoint& GetPeer() const;

  // Sent whole, in the order of the calls. It doesn't block. What is sent without a connection is dropped.
  void Send(std::string_view bytes);
  // Blocks until at least one byte is there, and gives their number; 0 once either side has closed. Only one
  // thread reads.
  size_t Receive(std::span<char> range);
  // How many could be received without blocking.
  size_t CountWaiting() const;

  // Wakes who connects or receives. What the line hasn't taken yet is dropped.
  void Close();

  // With such an object the reader declares, for as long as the object lives, that it reads nothing of its
  // own accord, so that nobody waits for it.
  class ReaderPause {
   public:
    explicit ReaderPause(const Socket& socket);
    ~ReaderPause();
    ReaderPause(const ReaderPause&) = delete;
    ReaderPause& operator=(const ReaderPause&) = delete;

   private:
    const Socket& socket;
  };

  // What a peer in the same process compares with its own counts, to know when all has arrived.
  struct State {
    enum class Phase { Connecting, Connected, Closed };
    enum class Reader { None, Busy, Waiting, Paused, Ended };

    Phase phase = Phase::Connecting;
    Ports ports;
    uint64_t bytesSent = 0;      // given to `Send` while connected
    uint64_t bytesReceived = 0;  // given by `Receive`
    Reader reader = Reader::None;
  };
  // The states of all sockets that exist.
  static std::vector<State> ListStates();

 private:
  class Connection;

  const std::shared_ptr<Connection> connection;
  Worker worker;  // connects, then writes what the line couldn't take at once
};
}  // namespace platform
