/*
 * Times TCPClientWorker against a plain asio socket, with many frames coming in, many going out,
 * and one each way. Talk starts a Peer, connects one side to it, then repeats a Dialogue: the side
 * sends its frames and waits until the whole answer is in. Peer counts bytes and not frames, so
 * both sides must put frames of Frame's size on the line, or the talk stalls.
 */
#include <algorithm>
#include <array>
#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/write.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <thread>

#include "engine/start/bare_driver.h"
#include "foundation/text/a10001.h"
#include "net/transport/tcp_client_worker.h"
#include "platform/core/mailbox.h"
#include "platform/scene/frame.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using asio::ip::tcp;

const std::string Body(60, 'a');
// The first four bytes hold the length of the whole frame, high byte first: 0x42 is 66, the 6
// bytes before Body and its 60.
const std::string Frame = std::string("\0\0\0\x42\0\0", 6) + Body;

// What is said in one turn, in frames. The server answers once it has read all.
struct Dialogue {
  size_t said;
  size_t answered;
};
constexpr size_t FramesPerWrite = 100;

// A server for one connection, on a thread of its own.
class Peer {
 public:
  explicit Peer(Dialogue dialogue) : thread([=, this] { Talk(dialogue); }) {}

  tcp::endpoint Address() const { return listener.local_endpoint(); }

 private:
  void Talk(Dialogue dialogue) {
    tcp::socket line = listener.accept();
    line.set_option(tcp::no_delay(true));
    std::string heard(dialogue.said * Frame.size(), '\0');
    std::string piece;
    for (size_t count = 0; count < std::min(dialogue.answered, FramesPerWrite); ++count) piece += Frame;
    asio::error_code end;
    while (!end) {
      asio::read(line, asio::buffer(heard), end);
      // Answers go out in writes of up to 100 frames: 10,000 take 100 writes, and 1 takes a single
      // short one. A count above 100 must be a multiple of 100, since 150 would send 200.
      for (size_t count = 0; count < dialogue.answered && !end; count += FramesPerWrite)
        asio::write(line, asio::buffer(piece), end);
    }
  }

  asio::io_context context;
  tcp::acceptor listener{context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
  // Declared last, so that the thread starts once the listener stands and is joined before the
  // listener goes.
  std::jthread thread;
};

class Client {
 public:
  explicit Client(const Peer& peer) {
    a10001::LoadLocal();
    engine::BareDriver::Create();
    worker = std::make_unique<TCPClientWorker>();
    worker->Connect("127.0.0.1", peer.Address().port(), {});
    while (!worker->Connected()) {
      platform::Mailbox::Instance().Settle();
      platform::Frame::Step(0);
    }
  }

  void Send() { worker->Send(Body); }
  void Receive(size_t count) {
    while (count > 0) {
      worker->Recv(bodies);
      if (bodies.Count() == 0) std::this_thread::yield();  // or it takes the reader's place on a busy machine
      // The count is unsigned, so the peer must not send more than was asked for, or it wraps and
      // the loop goes on.
      count -= bodies.Count();
    }
  }

 private:
  const bench::World world;
  std::unique_ptr<TCPClientWorker> worker;
  net::ReceivedBodies bodies;
};

// One system call for each frame sent, and for each piece received.
class BareClient {
 public:
  explicit BareClient(const Peer& peer) {
    line.connect(peer.Address());
    line.set_option(tcp::no_delay(true));
  }

  void Send() { asio::write(line, asio::buffer(Frame)); }
  void Receive(size_t count) {
    while (count > 0) {
      filled += line.read_some(asio::buffer(buffer) + filled);
      size_t start = 0;
      // The low byte of the length is enough for frames of 66 bytes. From 200 bytes three frames
      // are cut, and the 2 bytes left move to the front for the next read.
      for (; filled - start >= Frame.size(); --count) start += static_cast<unsigned char>(buffer[start + 3]);
      filled -= start;
      std::copy_n(buffer.data() + start, filled, buffer.data());
    }
  }

 private:
  asio::io_context context;
  tcp::socket line{context};
  std::array<char, 64 << 10> buffer;
  size_t filled = 0;
};

template <class Side, Dialogue dialogue> void Talk(benchmark::State& state) {
  // Declared before the side, so it is destroyed after it: the peer's thread leaves its loop on a
  // read or write error, and the peer's destructor waits for that.
  const Peer peer(dialogue);
  Side side(peer);
  for (auto _ : state) {
    for (size_t count = 0; count < dialogue.said; ++count) side.Send();
    side.Receive(dialogue.answered);
  }
}

template <Dialogue dialogue>
bench::Comparison Compare(std::string_view name, double atMost, std::string_view text) {
  return {.name = name,
          .measured = Talk<Client, dialogue>,
          .atMost = atMost,
          .baseline = Talk<BareClient, dialogue>,
          .baselineText = text};
}

const bench::Row Receive(Compare<Dialogue{1, 10'000}>("transport_receive", 2,
                                                      "a bare reader that cuts frames"));
const bench::Row Send(Compare<Dialogue{10'000, 1}>("transport_send", 1.5, "one bare send for each frame"));
const bench::Row RoundTrip(Compare<Dialogue{1, 1}>("transport_round_trip", 2, "a bare blocking round trip"));
}  // namespace
