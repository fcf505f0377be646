/*
 * Runs Socket against a real listener on the loopback address, with the test itself playing the
 * far end through plain asio calls that block. Connect() puts a new Socket into the fixture and
 * hands back the peer's end; bytes then go in at one end and are checked at the other. States are
 * read from Socket::ListStates().at(0), which counts on the fixture's socket being the first one
 * listed. Two tests fill a listener's queue so that a later connect gets no answer.
 */
#include "platform/net/socket.h"

#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/write.hpp>
#include <cstring>
#include <thread>

#include "platform/core/clock.h"
#include "platform/core/worker.h"
#include "support/world_test.h"

namespace platform {
namespace {
using asio::ip::tcp;
using Phase = Socket::State::Phase;
using Reader = Socket::State::Reader;
using test::Raises;

// The suite runs under the thread sanitizer.
struct SocketThreads : test::WorldTest {
  // Accepted connections take over the listener's receive buffer size, so 64 KiB here keeps the
  // peer's side small and 6 MiB cannot fit into it unread.
  SocketThreads() { listener.set_option(tcp::socket::receive_buffer_size(64 << 10)); }

  std::vector<Socket::Endpoint> Endpoints() const {
    return Socket::Resolve("127.0.0.1", listener.local_endpoint().port());
  }

  // Both ends of a connection.
  tcp::socket Connect() {
    // Replaces any earlier socket. The system completes the handshake while the connection still
    // queues at the listener, so the socket can be connected before accept() is called.
    socket.emplace(Endpoints());
    Settle();
    return listener.accept();
  }

  std::string Receive(size_t count) {
    std::string received(count, '\0');
    // One Receive may bring fewer bytes than asked for, so this goes on until the span is full. A
    // 0 means closed, and the bytes gathered so far are then dropped.
    for (std::span<char> rest = received; !rest.empty();) {
      const size_t part = socket->Receive(rest);
      if (part == 0) return "closed";
      rest = rest.subspan(part);
    }
    return received;
  }

  void ReceiveUntilClosed() {
    char byte = 0;
    while (socket->Receive({&byte, 1}) > 0) continue;
  }

  void AwaitReader(Reader state) {
    while (Socket::ListStates().at(0).reader != state) std::this_thread::yield();
  }

  // Comes first because the listener is built on it; members go in reverse order, the socket
  // before the listener and the context last.
  asio::io_context context;
  tcp::acceptor listener{context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
  std::optional<Socket> socket;
};

TEST_F(SocketThreads, CarriesBytesBothWaysAndCountsThem) {
  tcp::socket peer = Connect();
  socket->Send("ab");
  socket->Send("cde");
  std::string heard(5, '\0');
  asio::read(peer, asio::buffer(heard));
  EXPECT_EQ(heard, "abcde");

  asio::write(peer, asio::buffer("12345", 5));
  EXPECT_EQ(Receive(3), "123");
  EXPECT_EQ(socket->CountWaiting(), 2u);

  const Socket::State state = Socket::ListStates().at(0);
  EXPECT_EQ(state.phase, Phase::Connected);
  EXPECT_EQ(state.ports, (Ports{peer.remote_endpoint().port(), peer.local_endpoint().port()}));
  EXPECT_EQ(state.bytesSent, 5u);
  // Counts what Receive has handed out, 3 of the 5 bytes, without the 2 that still wait.
  EXPECT_EQ(state.bytesReceived, 3u);
  EXPECT_EQ(state.reader, Reader::Busy);

  peer.close();
  // The 2 bytes left over come first and then a 0, so asking for 3 ends as "closed".
  EXPECT_EQ(Receive(3), "closed");
  EXPECT_TRUE(socket->IsConnected());
  EXPECT_EQ(Socket::ListStates().at(0).reader, Reader::Ended);
}

TEST_F(SocketThreads, TriesAllAddressesInOrder) {
  std::vector<Socket::Endpoint> endpoints = Endpoints();
  endpoints.insert(endpoints.begin(), {.address = "127.0.0.2", .port = endpoints[0].port});
  socket.emplace(endpoints);
  Settle();
  EXPECT_TRUE(socket->IsConnected());

  socket.emplace(std::vector{endpoints[0]});
  Settle();
  EXPECT_FALSE(socket->IsConnecting() || socket->IsConnected());
  socket->Send("lost");
  EXPECT_EQ(Receive(1), "closed");

  EXPECT_THAT([] { Socket::Resolve("", 1); }, Raises("without a name"));
  // A label in a host name has at most 63 characters, so 70 cannot resolve on any network.
  EXPECT_THAT([] { Socket::Resolve(std::string(70, 'x'), 1); }, Raises("unknown"));
}

TEST_F(SocketThreads, LeavesAnAddressThatNeverAnswers) {
  tcp::acceptor deaf(context, tcp::endpoint(asio::ip::address_v4::loopback(), 0));
  deaf.listen(0);  // once one has come, all others are left without an answer
  // Takes the one place in the queue, and has to stay open and unaccepted while the socket tries.
  tcp::socket first(context);
  first.connect(deaf.local_endpoint());

  std::vector<Socket::Endpoint> endpoints = Endpoints();
  endpoints.insert(endpoints.begin(), {.address = "127.0.0.1", .port = deaf.local_endpoint().port()});
  socket.emplace(endpoints);
  // Looks at most 500 times with 10 ms of real sleep each, some 5 seconds in all.
  for (int look = 0; look < 500 && socket->IsConnecting(); ++look) {
    RunningClock::Spend(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  EXPECT_TRUE(socket->IsConnected());
}

TEST_F(SocketThreads, SendsInOrderWhatTheLineCannotTakeAtOnce) {
  // Each size_t holds its own offset, so a piece that is lost, doubled or swapped shows up.
  std::string numbers(6 << 20, '\0');
  for (size_t place = 0; place < numbers.size(); place += sizeof place)
    std::memcpy(numbers.data() + place, &place, sizeof place);
  tcp::socket peer = Connect();
  for (int round = 0; round < 2; ++round) {
    // The peer reads only after this loop and on the same thread, so a Send that waited for room
    // would never return.
    for (size_t start = 0; start < numbers.size(); start += 1000) socket->Send(numbers.substr(start, 1000));
    std::string heard(numbers.size(), '\0');
    asio::read(peer, asio::buffer(heard));
    EXPECT_TRUE(heard == numbers);
  }
}

TEST_F(SocketThreads, AFailedSendEndsTheConnection) {
  tcp::socket peer = Connect();
  // With a linger time of 0, close() resets the connection, which makes later sends fail.
  peer.set_option(tcp::socket::linger(true, 0));
  peer.close();
  while (socket->IsConnected()) socket->Send("a");
  EXPECT_EQ(Receive(1), "closed");
}

// The reader waits for bytes, and the socket's own thread for a line that takes no more.
TEST_F(SocketThreads, CloseAndTheShutDownWakeWhoeverIsBlocked) {
  for (const bool isShutDown : {false, true}) {
    // The peer stays open but reads nothing, so most of the 6 MiB has nowhere to go.
    const tcp::socket peer = Connect();
    socket->Send(std::string(6 << 20, 'a'));  // more than the line takes
    Worker reader([&](const std::stop_token&) { ReceiveUntilClosed(); }, [&] { socket->Close(); });
    // Without this wait the close could come before the reader blocks, and the test would wake
    // nobody.
    AwaitReader(Reader::Waiting);
    isShutDown ? Restart() : socket->Close();
    reader.Stop();
    EXPECT_FALSE(socket->IsConnected());
  }
}

TEST_F(SocketThreads, AConnectWithoutAnswerEndsWithItsSocketOrTheWorld) {
  listener.listen(0);  // once one has come, all others are left without an answer
  // Holds the queue's only place until the test ends.
  const tcp::socket first = [&] {
    tcp::socket connected(context);
    connected.connect(listener.local_endpoint());
    return connected;
  }();
  for (const bool isShutDown : {false, true}) {
    socket.emplace(Endpoints());
    EXPECT_TRUE(socket->IsConnecting());
    isShutDown ? Restart() : socket->Close();
    Settle();
    EXPECT_FALSE(socket->IsConnecting());
  }
}
}  // namespace
}  // namespace platform
