/*
 * Times the game's client connection against a bare asio socket, for many answers, many requests,
 * and one of each. Talk starts a Peer on its own thread, connects one of the two clients to it
 * over loopback, and then runs turns: the client sends its requests and waits for the answers. The
 * Peer does not parse requests but counts their bytes. The frames that ServerProxy writes must
 * therefore be as long as Request, or the Peer would wait for more or answer too early.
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
#include "foundation/crypto/secrets.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/text/a10001.h"
#include "net/codec/value_codecs.h"
#include "net/messages/pluto.h"
#include "net/proxy/server_proxy.h"
#include "platform/core/mailbox.h"
#include "platform/scene/frame.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using asio::ip::tcp;

// Globals in one file are initialised in the order in which they stand, so this must stay above
// Request and Answer, which are built from it.
const platform::List Numbers = {18'450, 320, -7'600};

// A call of method 0 with those numbers and perhaps a text, as it lies on the line.
std::string FrameOfCall(MSGIDType id, std::string_view text = {}) {
  net::MessageWriter call;
  call.Push(id);
  call.Push(uint16_t{0});
  for (const platform::Value& number : Numbers) call.Push(number.As<int32_t>());
  if (!text.empty()) call.PushCounted(text);

  std::string frame(6, '\0');
  // The length counts the head of 6 bytes too: a call of 60 bytes gives 66. Only this one byte is
  // filled in, so a frame may have at most 255 bytes.
  frame[3] = static_cast<char>(frame.size() + call.Bytes().size());
  return frame.append(call.Bytes());
}

const std::string Request = FrameOfCall(MSGIDType::BASEAPP_CLIENT_RPCALL);
// A call of 60 bytes behind its head.
const std::string Answer =
    FrameOfCall(MSGIDType::MSGID_CLIENT_RPC_RESP, "the quick brown fox jumps over 1 lazy dog.");

// The frames of one turn. The server answers once it has read all.
struct Dialogue {
  // Both members must stay public and of plain types, since a Dialogue is used as a template
  // argument.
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
    // asio::read returns only when the buffer is full or the line fails, so its size is what makes
    // the server wait for all requests of a turn.
    std::string heard(dialogue.said * Request.size(), '\0');
    std::string piece;
    for (size_t count = 0; count < std::min(dialogue.answered, FramesPerWrite); ++count) piece += Answer;
    asio::error_code end;
    while (!end) {
      asio::read(line, asio::buffer(heard), end);
      // For 10,000 answers this writes 100 pieces of 100 frames, and for one answer a single piece
      // of one frame. A count above 100 must be a multiple of 100: with 150, two full pieces would
      // go out, which is 200 frames.
      for (size_t count = 0; count < dialogue.answered && !end; count += FramesPerWrite)
        asio::write(line, asio::buffer(piece), end);
    }
  }

  asio::io_context context;
  // Port 0 lets the system choose a free one, which Address() then tells the client.
  tcp::acceptor listener{context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
  // The thread must stay last. It starts as soon as it is built and uses the listener at once, and
  // it is joined before the listener and the context are destroyed.
  std::jthread thread;
};

class Client : public platform::Object {
 public:
  explicit Client(const Peer& peer) {
    a10001::LoadLocal();
    foundation::Secrets::Use("wireKey = 0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0");
    engine::BareDriver::Create();

    const VObject* number = &VInt32::Instance();
    const auto entity = std::make_shared<EntityDef>();
    // These two methods must match what FrameOfCall writes: index 0 and three 32-bit numbers, with
    // a counted text after them in the answer.
    entity->Base.Add({0, "jump_req", {number, number, number}});
    entity->Client.Add({0, "jump_resp", {number, number, number, &VString::Instance()}});
    Pluto::CurrentEntity() = entity;
    EventDispatcher::AddEventListener<&Client::Hear>(RPCEvents::Instance().RPCResp, this);

    ServerProxy::Instance().Connect("127.0.0.1", peer.Address().port(), {});
    // Connect can return before the line stands, so the mailbox and the frames are worked off here
    // until it does.
    while (!ServerProxy::Connected()) {
      platform::Mailbox::Instance().Settle();
      platform::Frame::Step(0);
    }
  }

  void Send() { ServerProxy::Instance().RpcCall("jump_req", Numbers); }
  void Receive(size_t count) {
    heardCount = 0;
    // Hear raises the count, which is a plain number without a lock. It must therefore be called
    // on this thread, from within Update.
    while (heardCount < count) {
      const size_t before = heardCount;
      ServerProxy::Instance().Update();
      // Without this, a thread on a busy machine keeps the core from those that it waits for.
      if (heardCount == before) std::this_thread::yield();
    }
  }

 private:
  void Hear(std::string_view, const platform::List&) { ++heardCount; }

  const bench::World world;
  size_t heardCount = 0;
};

// One system call for each frame sent, and for each piece received.
class BareClient {
 public:
  explicit BareClient(const Peer& peer) {
    line.connect(peer.Address());
    line.set_option(tcp::no_delay(true));
  }

  void Send() { asio::write(line, asio::buffer(Request)); }
  void Receive(size_t count) {
    while (count > 0) {
      // New bytes go behind the rest of the last round. That rest is always shorter than one frame
      // of 66 bytes, so the buffer of 65,536 has room left.
      filled += line.read_some(asio::buffer(buffer) + filled);
      size_t start = 0;
      // Of 150 bytes, this cuts frames at 66 and 132, and the last 18 move to the front of the
      // buffer. It cuts each whole frame that has come, whatever the count, so the server must not
      // send more than were asked for. The length byte is read as unsigned, or lengths above 127
      // would turn negative.
      for (; filled - start >= Answer.size(); --count) start += static_cast<unsigned char>(buffer[start + 3]);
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
  // The peer is built first and destroyed last. Its thread ends when a read or write fails, so the
  // client must close its line before the peer's thread can be joined.
  const Peer peer(dialogue);
  Side side(peer);
  const auto talk = [&] {
    for (size_t count = 0; count < dialogue.said; ++count) side.Send();
    side.Receive(dialogue.answered);
  };
  talk();  // the first turn lets line and buffers grow
  for (auto _ : state) talk();
}

template <Dialogue dialogue>
bench::Comparison Compare(std::string_view name, double atMost, std::string_view text) {
  return {.name = name,
          .measured = Talk<Client, dialogue>,
          .atMost = atMost,
          .baseline = Talk<BareClient, dialogue>,
          .baselineText = text};
}

const bench::Row Receive(Compare<Dialogue{1, 10'000}>("net_receive", 8, "a bare reader that cuts frames"));
const bench::Row Send(Compare<Dialogue{10'000, 1}>("net_send", 2, "one bare send for each frame"));
const bench::Row RoundTrip(Compare<Dialogue{1, 1}>("net_round_trip", 3, "a bare blocking round trip"));
}  // namespace
