/*
 * Carries frames between the servers and their clients until both sides are quiet. `Settle`
 * repeats a round of accepting, receiving and sending, and then asks `Awaits` what is still
 * missing; an empty text ends it. Clients live in the same process, so their sockets can be listed
 * and matched with the connections here by their pair of ports.
 */
#include "standin/game/network.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "platform/core/mailbox.h"
#include "standin/game/bytes.h"

namespace standin {
namespace {
using platform::Socket;

// The pointer leads into `clients` and is good only as long as that list. Null means that the
// client has no such socket in it.
Connection::Client ClientOf(const Connection& connection, const std::vector<Socket::State>& clients) {
  const auto client = std::ranges::find(clients, connection.GetPorts(), &Socket::State::ports);
  return client == clients.end() ? nullptr : &*client;
}
}  // namespace

void Network::Settle() {
  using std::chrono::steady_clock;
  constexpr std::chrono::seconds Patience(10);
  constexpr std::chrono::microseconds Pause(20);
  platform::Mailbox::Instance().Settle();  // connects, and what leads to them
  const auto end = steady_clock::now() + Patience;
  while (true) {
    Pump();
    // The states are listed anew after each round, because the round itself changes them. The time
    // is looked at only after that, so a round that ends late but leaves nothing open still
    // succeeds.
    const std::string awaited = Awaits(Socket::ListStates());
    if (awaited.empty()) return;
    if (steady_clock::now() > end)
      throw platform::Error("the stand-in servers have waited {} s for {}", Patience.count(), awaited);
    std::this_thread::sleep_for(Pause);
  }
}

Connection& Network::Newest() const {
  if (connections.empty()) throw platform::Error("no client is connected");
  return *connections.back();
}

void Network::Listen(bool on) {
  // Whoever has connected already is taken in first, since closing a listener drops those who
  // still wait there.
  Accept();
  loginPort.Listen(on);
  gamePort.Listen(on);
}

void Network::Pump() {
  Accept();
  // A handler that leads to `Listen` can append to `connections` in the midst of the loop, so the
  // loop runs over a copy.
  const std::vector<std::shared_ptr<Connection>> present = connections;
  for (const auto& connection : present) ReceiveFrom(connection);

  const Clients clients = Socket::ListStates();
  for (const auto& connection : present) connection->Flush(ClientOf(*connection, clients));
  // A connection is forgotten only when it is closed here and the client's socket is gone too.
  // Until then `Awaits` still asks it.
  std::erase_if(connections,
                [&](const auto& known) { return !known->IsOpen() && !ClientOf(*known, clients); });
}

void Network::Accept() {
  for (const Port* port : {&loginPort, &gamePort}) {
    while (Descriptor accepted = port->Accept())
      connections.push_back(std::make_shared<Connection>(++connectionCount, std::move(accepted), codec));
  }
}

// Frames ahead of a faulty one have been handled by then. Only a `ProtocolError` closes the
// connection; other errors pass through and leave it open.
void Network::ReceiveFrom(const std::shared_ptr<Connection>& connection) const try {
  connection->Receive();
  while (const std::optional<Frame> frame = connection->TakeFrame()) receive(connection, *frame);
} catch (const ProtocolError& fault) {
  connection->Close();
  throw ProtocolError("connection {}, after {} messages: {}", connection->Number(), connection->FrameCount(),
                      fault.what());
}

std::string Network::Awaits(const Clients& clients) const {
  using Phase = Socket::State::Phase;
  for (const Socket::State& client : clients) {
    const bool isOurs = client.ports.server == loginPort.Number() || client.ports.server == gamePort.Number();
    const bool isKnown = std::ranges::any_of(
        connections, [&](const auto& connection) { return connection->GetPorts() == client.ports; });
    // The system completes a connect before anybody accepts it, so a client can be connected while
    // no `Connection` exists yet. Sockets to other ports don't count.
    if (isOurs && !isKnown && client.phase == Phase::Connected) return "a connection to arrive";
  }
  for (const auto& connection : connections) {
    const std::string awaited = connection->Awaits(ClientOf(*connection, clients));
    if (!awaited.empty()) return fmt::format("{}, on connection {}", awaited, connection->Number());
  }
  return "";
}
}  // namespace standin
