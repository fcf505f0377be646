/*
 * Drives a TCPClientWorker against a real listener on the loopback address: its connects, frames,
 * timeout, full lines and its end in the middle of things. Callbacks add a letter to story, '+' or
 * '-' for the outcome of a connect and 'd' for a disconnect, and TakeStory() reads and clears it.
 * Step() moves the game's time, but bytes travel on their own, so a test waits with Await() or a
 * blocking Read() before it checks what they have caused.
 */
#include "net/transport/tcp_client_worker.h"

#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/write.hpp>
#include <thread>

#include "net/transport/frame_receiver.h"
#include "net/transport/posted_events.h"
#include "support/allocations.h"
#include "support/game_test.h"

namespace {
using namespace std::literals;
using asio::ip::tcp;
using net::FrameReceiver, net::PostedEvents, net::ReceivedBodies;
using platform::Action, platform::Socket;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty;

// The length counts the head's six bytes and goes high byte first: "first" has 5 + 6 = 11, so 00
// 00 00 0B 00 00 stands before it.
std::string Frame(std::string_view body) {
  const size_t length = body.size() + 6;
  std::string frame(6, '\0');
  for (int place = 0; place < 4; ++place) frame[place] = static_cast<char>(length >> (24 - 8 * place));
  return frame.append(body);
}

// A worker and the listener that it connects to. The suite runs under the thread sanitizer.
struct TransportThreads : test::GameTest {
  TransportThreads() {
    // Accepted sockets take over this small buffer, so a peer that doesn't read soon holds up what
    // is sent to it.
    listener.set_option(tcp::socket::receive_buffer_size(64 << 10));
    Step(0);
    MakeWorker();
  }

  void MakeWorker() {
    // The new worker is made before the assignment destroys the old one, so for a moment both
    // exist.
    worker = std::make_unique<TCPClientWorker>();
    worker->OnNetworkDisconnected = Action<>::Unowned([this] { story += 'd'; });
  }

  uint16_t Port() const { return listener.local_endpoint().port(); }
  void BeginConnect(const std::string& host, int32_t port) {
    worker->Connect(host, port,
                    Action<bool>::Unowned([this](bool connected) { story += connected ? '+' : '-'; }));
  }
  // In the first frame the address is known, in the second the outcome.
  static void FinishConnect() {
    for (int frame = 0; frame < 2; ++frame) {
      Settle();
      Step(0);
    }
  }
  tcp::socket Connect() {
    BeginConnect("127.0.0.1", Port());
    FinishConnect();
    // accept() blocks until someone has come, so a connect that never reaches the listener would
    // hang the test here.
    return listener.accept();
  }

  // What has happened: the outcomes of connects, and the disconnects.
  std::string TakeStory() {
    // Events are told in frames, so two short ones run before the story is read.
    Step(0.001, 2);
    return std::exchange(story, "");
  }

  // Until the reader does this, and has received so many bytes.
  static void Await(Socket::State::Reader reader, size_t bytes) {
    // The state alone is not enough, as the reader may have been in it before the bytes came.
    // There is no time limit: a wrong count hangs the test.
    const auto isThere = [&](const Socket::State& state) {
      return state.bytesReceived >= bytes && state.reader == reader;
    };
    while (std::ranges::none_of(Socket::ListStates(), isThere)) std::this_thread::yield();
  }
  static void Write(tcp::socket& peer, std::string_view bytes) { asio::write(peer, asio::buffer(bytes)); }
  static std::string Read(tcp::socket& peer, size_t count) {
    std::string bytes(count, '\0');
    asio::error_code end;
    // With an error code given, read() doesn't throw at the end of the stream. It returns fewer
    // bytes, so "" shows that the worker has closed the line.
    bytes.resize(asio::read(peer, asio::buffer(bytes), end));
    return bytes;
  }
  std::vector<std::string> Receive() {
    ReceivedBodies bodies;
    worker->Recv(bodies);
    std::vector<std::string> received;
    while (bodies.Count() > 0) {
      const std::span<char> body = bodies.TakeNext();
      received.emplace_back(body.begin(), body.end());
    }
    return received;
  }

  asio::io_context context;
  // Port 0 lets the system choose a free one. The context must be declared before the listener,
  // which is made from it.
  tcp::acceptor listener{context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
  std::unique_ptr<TCPClientWorker> worker;
  std::string story;
};

TEST_F(TransportThreads, EveryFailedConnectAnswersOnce) {
  const uint16_t port = Port();
  listener.close();
  // A part of a host name has at most 63 characters, so one of 70 can't be found in any network.
  // The last case goes to the port that was just closed and is refused.
  for (const auto& [host, to, words] : {std::tuple(std::string(70, 'x'), 1, "is unknown"),
                                        {"127.0.0.1", 70'000, "70000 is no port"},
                                        {"127.0.0.1", -1, "-1 is no port"},
                                        {"", 1, "without a name"},
                                        {"127.0.0.1", port, nullptr}}) {
    BeginConnect(host, to);
    // Arguments that can't be right are also answered in a later frame, not within Connect().
    EXPECT_TRUE(worker->Connecting());
    FinishConnect();
    EXPECT_EQ(TakeStory(), "-") << host << to;
    EXPECT_FALSE(worker->Connecting() || worker->Connected());
    if (words) {
      EXPECT_THAT(TakeLog(), Lines(words));
    }
  }
}

TEST_F(TransportThreads, SendsFramesAndNumbersThoseOfTheGivenMessages) {
  worker->AddNeedSeriNumHead(0x0121);
  worker->AddNeedIgnoreHead(3);
  worker->Send("lost");
  for (int connection = 0; connection < 2; ++connection) {
    tcp::socket peer = Connect();
    for (const std::string& body : {"\x01\x21"s, "\x01"s, "\x01\x21z"s}) worker->Send(body);
    // 8 + 7 + 9 bytes make 24. The heads end in 0, 0 and 1 in both rounds, so a new connection
    // counts afresh, and "lost" was not kept for it.
    EXPECT_EQ(Read(peer, 24),
              "\0\0\0\x08\0\0\x01\x21"
              "\0\0\0\x07\0\0\x01"
              "\0\0\0\x09\0\x01\x01\x21z"s);
    worker->Send("");
    EXPECT_THAT(TakeLog(), Lines("发送包为空或长度为零！"));
  }
  // The first two bytes are read high byte first: 00 03 is the ignored 3, but 03 00 is 768. A
  // single byte is too short to match.
  EXPECT_TRUE(worker->CheckCanBeCache("\0"sv) && worker->CheckCanBeCache("\x03\0"sv));
  EXPECT_FALSE(worker->CheckCanBeCache("\0\x03z"sv));
}

TEST_F(TransportThreads, KeepsWhatItHasReceivedAfterTheServersEnd) {
  tcp::socket peer = Connect();
  Write(peer, Frame("first") + Frame("second") + Frame("third").substr(0, 8));
  peer.close();
  // 11 + 12 + 8 = 31 bytes. The third frame lacks its end and doesn't become a body.
  Await(Socket::State::Reader::Ended, 31);
  EXPECT_TRUE(worker->Connected());
  EXPECT_EQ(worker->GetRecieveQueueCount(), 2u);
  EXPECT_THAT(Receive(), ElementsAre("first", "second"));
  EXPECT_THAT(Receive(), IsEmpty());
  EXPECT_EQ(TakeStory(), "+");

  while (worker->Connected()) worker->Send("a");
  // A line found dead while sending is given up without telling a disconnect.
  EXPECT_EQ(TakeStory(), "");
}

TEST_F(TransportThreads, AnOversizedFrameClosesItsOwnConnectionOnly) {
  for (const bool isReplaced : {false, true}) {
    tcp::socket peer = Connect();
    Write(peer, Frame("a") + "\x7F\0\0\0\0\0"s);
    // Waits until the worker has closed the line, so the failure has happened before another
    // connect begins.
    EXPECT_EQ(Read(peer, 1), "");
    if (isReplaced) const tcp::socket next = Connect();
    // The failure of a replaced line is still logged, but it may neither close the new one nor
    // tell a disconnect.
    EXPECT_EQ(TakeStory(), isReplaced ? "++" : "+d");
    EXPECT_EQ(worker->Connected(), isReplaced);
    EXPECT_THAT(TakeLog(), Lines("接收包出错, reason:a frame of"));
  }
}

TEST_F(TransportThreads, ASilentServerIsLeftAfterTheTimeout) {
  tcp::socket peer = Connect();
  Step(100);
  EXPECT_EQ(TakeStory(), "+") << "the watchdog is off at first";

  worker->enableTimeout(true);
  // 29 silent seconds, a frame of 5 + 6 = 11 bytes and 30 more seconds pass without a disconnect,
  // since the frame starts the count again. Four more are too many.
  Step(1, 29);
  Write(peer, Frame("alive"));
  Await(Socket::State::Reader::Waiting, 11);
  Step(1, 30);
  EXPECT_EQ(TakeStory(), "");
  Step(1, 4);
  EXPECT_EQ(TakeStory(), "d");
  EXPECT_FALSE(worker->Connected());
  Step(1, 100);
  EXPECT_EQ(TakeStory(), "");
}

TEST_F(TransportThreads, AFloodWaitsInTheLineWithoutCountingAsSilence) {
  // 220 frames of about 100,000 bytes are 22 MB, more than the reader takes before it pauses.
  constexpr uint32_t Count = 220;
  tcp::socket peer = Connect();
  const std::jthread flood([&] {
    for (uint32_t number = 0; number < Count; ++number)
      Write(peer, Frame(std::to_string(number) + std::string(100'000, ' ')));
  });
  Await(Socket::State::Reader::Paused, FrameReceiver::MostWaiting);
  EXPECT_LT(Socket::ListStates().at(0).bytesReceived, FrameReceiver::MostWaiting + (1 << 20));
  worker->enableTimeout(true);
  // 80 seconds are beyond the timeout, but the reader has stopped by itself, so the server doesn't
  // count as silent.
  Step(40, 2);
  EXPECT_EQ(TakeStory(), "+");

  for (uint32_t number = 0; number < Count;) {
    // stoul() stops at the first space and so gives the number back. Receive() may return nothing
    // while the reader gets going again, hence the outer loop.
    for (const std::string& body : Receive()) ASSERT_EQ(std::stoul(body), number++);
  }
}

TEST_F(TransportThreads, AConnectReplacesTheLineOnceTheAddressIsKnown) {
  tcp::socket first = Connect();
  BeginConnect(std::string(70, 'x'), Port());
  FinishConnect();
  EXPECT_THAT(TakeLog(), Lines("is unknown"));
  worker->Send("a");
  EXPECT_EQ(Read(first, 7), Frame("a"));
  Write(first, Frame("old"));
  Await(Socket::State::Reader::Waiting, 9);

  tcp::socket second = Connect();
  EXPECT_EQ(Read(first, 1), "");
  // "old" had arrived but was not yet read; it is dropped with its line. The story below has no
  // 'd' for the replacement.
  EXPECT_EQ(worker->GetRecieveQueueCount(), 0u);
  worker->Send("b");
  EXPECT_EQ(Read(second, 7), Frame("b"));
  EXPECT_EQ(TakeStory(), "+-+");
}

TEST_F(TransportThreads, CloseEndsAConnectAndIsToldOnceEachTime) {
  worker->Close();
  EXPECT_EQ(TakeStory(), "d");

  BeginConnect("127.0.0.1", Port());
  BeginConnect("127.0.0.1", Port());
  // The story is read without a frame in between, so the second call was refused on the spot while
  // the first goes on.
  EXPECT_EQ(std::exchange(story, ""), "-");
  EXPECT_THAT(TakeLog(), Lines("重复调入"));
  worker->Close();
  const tcp::socket peer = Connect();
  EXPECT_TRUE(worker->Connected());
  // One '+' for the new connection, one '-' for the connect that Close() cut short, and one 'd'
  // for Close() itself, which leaves the new connection alone.
  EXPECT_EQ(TakeStory(), "+-d");
}

TEST_F(TransportThreads, PostedEventsKeepTheirOrder) {
  for (char letter = 'a'; letter <= 'z'; ++letter)
    PostedEvents::Post(Action<>::Unowned([=, this] { story += letter; }));
  EXPECT_EQ(TakeStory(), "abcdefghijklmnopqrstuvwxyz");
}

TEST_F(TransportThreads, EndsInEveryState) {
  tcp::acceptor deaf(context, tcp::endpoint(asio::ip::address_v4::loopback(), 0));
  deaf.listen(0);  // once one has come, all others are left without an answer
  tcp::socket first(context);
  first.connect(deaf.local_endpoint());

  std::optional<tcp::socket> peer;
  // Nothing is expected of the story below: a round passes if the worker can be destroyed in its
  // state without a hang or a crash.
  const std::function<void()> states[] = {
      [] {},
      [&] { BeginConnect("127.0.0.1", Port()); },  // its address is looked up
      [&] {
        BeginConnect("127.0.0.1", deaf.local_endpoint().port());
        Settle();
        Step(0);
      },
      [&] { peer = Connect(); },
      [&] {
        peer = Connect();
        worker->Send(std::string(8 << 20, 'a'));  // more than the line takes
      },
      [&] {
        peer = Connect();
        const std::string frame = Frame(std::string(1 << 20, 'a'));
        for (size_t bytes = 0; bytes <= FrameReceiver::MostWaiting; bytes += frame.size())
          Write(*peer, frame);
        Await(Socket::State::Reader::Paused, FrameReceiver::MostWaiting);
      },
      [&] {
        peer = Connect();
        worker->Close();
      }};
  for (const auto& enter : states) {
    for (const bool isShutDown : {false, true}) {
      enter();
      if (isShutDown) Restart();
      // Destroys the old worker in the state just entered, in the second round after Restart().
      MakeWorker();
      Step(0);
    }
  }
}

TEST_F(TransportThreads, AllocatesNothingOnceItIsWarm) {
  tcp::socket peer = Connect();
  ReceivedBodies bodies;
  size_t allocations = 0;
  for (size_t round = 1; round <= 10; ++round) {
    Write(peer, Frame("some") + Frame("thing"));
    // A round brings 10 + 11 = 21 bytes, and the state counts them from the connect on.
    Await(Socket::State::Reader::Waiting, round * 21);
    const size_t used = test::CountAllocations([&] {
      worker->Recv(bodies);
      while (bodies.Count() > 0) bodies.TakeNext();
      worker->Send("a body");
    });
    // The first two rounds may allocate while buffers grow; bodies is kept between rounds so that
    // its storage can be used again.
    if (round > 2) allocations += used;
  }
  EXPECT_EQ(allocations, 0u);
}
}  // namespace
