/*
 * Runs a TCP connection from two sides: a worker thread connects and then drains a queue, while
 * callers send and receive on the same line directly. `Socket` forwards to a `Connection`, of
 * which the worker's functions hold shares too. The phase goes from Connecting to Connected to
 * Closed, or straight to Closed, and never back. A send offers its bytes to the system first and
 * leaves to the worker only what didn't fit. A list common to all sockets lets `ListStates` report
 * on those that still exist.
 */
#include "platform/net/socket.h"

#include <sys/socket.h>

#include <algorithm>
#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>
#include <atomic>
#include <cerrno>
#include <condition_variable>
#include <mutex>
#include <optional>

#include "platform/core/clock.h"
#include "platform/core/error.h"
#include "platform/core/mailbox.h"
#include "platform/core/singleton.h"

namespace platform {
using namespace std::chrono_literals;
using asio::ip::tcp;

// Until the socket is connected, only the worker touches the connection. The descriptor is closed with the
// last share, since that would neither wake a blocked reader nor be safe beside one.
class Socket::Connection {
 public:
  using Phase = State::Phase;

  // The references are weak, so that the list keeps no connection open. Expired ones are swept out
  // whenever a socket is made.
  struct List {
    std::mutex mutex;
    std::vector<std::weak_ptr<Connection>> connections;
  };

  explicit Connection(const std::vector<Endpoint>& endpoints);

  // Both run on the worker.
  void Connect();
  void WriteQueue();

  void Send(std::string_view bytes);
  size_t Receive(std::span<char> range);
  size_t CountWaiting() const;
  void Close();

  bool Is(Phase asked) const { return phase == asked; }
  const Endpoint& GetPeer() const { return peer; }
  State GetState() const;
  void SetReader(State::Reader state) { reader = state; }

 private:
  // Whether that endpoint has answered in time.
  bool Reach(const tcp::endpoint& target);
  size_t SendNow(std::string_view bytes);
  // The caller must hold `mutex`.
  void CloseLocked();

  std::vector<tcp::endpoint> targets;
  asio::io_context context;
  tcp::socket line{context};

  std::mutex mutex;  // guards the queue, the changes of `phase` and their order with the sends
  std::condition_variable changed;
  std::string queue;
  bool isWriting = false;  // the worker has bytes, so that all others must queue behind them

  Endpoint peer;
  std::atomic<Phase> phase = Phase::Connecting;
  std::atomic<Ports> ports;
  std::atomic<uint64_t> bytesSent = 0;
  std::atomic<uint64_t> bytesReceived = 0;
  std::atomic<State::Reader> reader = State::Reader::None;
};

namespace {
Socket::Endpoint ToEndpoint(const tcp::endpoint& endpoint) {
  return {endpoint.address().to_string(), endpoint.port(), endpoint.address().is_v6()};
}
}  // namespace

Socket::Connection::Connection(const std::vector<Endpoint>& endpoints) {
  for (const Endpoint& endpoint : endpoints)
    targets.emplace_back(asio::ip::make_address(endpoint.address), endpoint.port);
  // Begun before the worker exists, so that a wait right after the constructor already counts it.
  // It comes after the addresses, since `make_address` raises for a text that is no address, and
  // then nobody would end the errand.
  Mailbox::Instance().BeginErrand();
}

void Socket::Connection::Connect() {
  // A context that runs out of work counts as stopped, and `run_one_for` would then return at once
  // without calling the next handler.
  const auto staysReady = asio::make_work_guard(context);  // for the next endpoint
  const auto answered =
      std::ranges::find_if(targets, [this](const tcp::endpoint& target) { return Reach(target); });

  std::unique_lock lock(mutex);
  asio::error_code ignored;  // the peer may be gone again
  // `Close` may have come between the answer and the lock. Closed must stay final, so the line is
  // given up even though the peer answered.
  if (answered == targets.end() || phase == Phase::Closed) {
    line.close(ignored);
    phase = Phase::Closed;
  } else {
    peer = ToEndpoint(*answered);
    line.set_option(tcp::no_delay(true), ignored);
    // The asynchronous connect has made the descriptor non-blocking. Reads and the worker's writes
    // shall wait in the system again; `SendNow` asks for its exception with each call.
    line.native_non_blocking(false, ignored);
    ports = Ports{line.local_endpoint(ignored).port(), peer.port};
    // Comes last, since `GetPeer` takes no lock: whoever sees Connected may rely on the peer and
    // the ports being filled in.
    phase = Phase::Connected;
  }
  lock.unlock();
  Mailbox::Instance().EndErrand();
}

// Left to itself, the system would wait for minutes.
bool Socket::Connection::Reach(const tcp::endpoint& target) {
  constexpr auto LongestWait = 15s;
  constexpr auto LookAgain = 50ms;  // at the clock, and whether `Close` was called
  const auto end = RunningClock::Now() + LongestWait;
  std::optional<asio::error_code> failure;
  line.async_connect(target, [&](asio::error_code result) { failure = result; });
  // With 15 seconds and looks of 50 ms, a silent endpoint costs about 300 rounds. Three silent
  // ones in a row take 45 seconds.
  do {
    context.run_one_for(LookAgain);
  } while (!failure && phase == Phase::Connecting && RunningClock::Now() < end);
  // `failure` is empty while no result has come; a result that holds no error is the success.
  if (failure && !*failure) return true;

  asio::error_code ignored;
  line.close(ignored);
  // The handler writes to `failure` in this frame. Left pending, it would be called during the
  // wait for the next endpoint, when this frame is gone.
  context.poll();  // has the handler called now, if it still waits
  return false;
}

void Socket::Connection::WriteQueue() {
  std::string taken;
  std::unique_lock lock(mutex);
  while (true) {
    changed.wait(lock, [&] { return !queue.empty() || phase == Phase::Closed; });
    if (phase == Phase::Closed) return;
    taken.clear();
    taken.swap(queue);
    // Written without the lock, so that a slow peer holds up neither `Send` nor `Close`.
    // `isWriting` stays true meanwhile, and new bytes line up behind these.
    lock.unlock();
    asio::error_code failure;
    asio::write(line, asio::buffer(taken), failure);
    lock.lock();
    if (failure) CloseLocked();
    // More may have been queued during the write. Only when nothing is left may `Send` go to the
    // line directly again, or its bytes would overtake the queue.
    isWriting = !queue.empty();
  }
}

void Socket::Connection::Send(std::string_view bytes) {
  const std::lock_guard lock(mutex);
  if (phase != Phase::Connected) return;
  // Counted before a byte leaves, so that a peer's count of received bytes can't run ahead of it.
  bytesSent += bytes.size();
  // If 10,000 bytes are given and the system takes 6,000, the other 4,000 go to the queue.
  if (!isWriting) bytes.remove_prefix(SendNow(bytes));
  // The phase is asked again because `SendNow` closes the connection when it fails.
  if (bytes.empty() || phase != Phase::Connected) return;
  queue += bytes;
  isWriting = true;
  changed.notify_one();
}

// Asio's own call would block, or keep the reader from blocking.
size_t Socket::Connection::SendNow(std::string_view bytes) {
  // Without MSG_NOSIGNAL, a send to a peer that is gone would raise SIGPIPE, which by default ends
  // the process.
  const ssize_t count = send(line.native_handle(), bytes.data(), bytes.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
  if (count >= 0) return static_cast<size_t>(count);
  // A full buffer or an interruption is no failure: nothing was taken, and all of it is queued.
  if (errno != EAGAIN && errno != EWOULDBLOCK && errno != EINTR) CloseLocked();
  return 0;
}

size_t Socket::Connection::Receive(std::span<char> range) {
  // `GetState` reads the count before the reader's state. So whoever sees there that all bytes have come also
  // sees whether they are still dealt with.
  reader = State::Reader::Waiting;
  asio::error_code end;
  // `range` must have room, since a read of no bytes counts as the end.
  const size_t count =
      phase == Phase::Connected ? line.read_some(asio::buffer(range.data(), range.size()), end) : 0;
  // Bytes that arrive just as `Close` is called are neither counted nor given out.
  const bool isOpen = count > 0 && phase == Phase::Connected;
  reader = isOpen ? State::Reader::Busy : State::Reader::Ended;
  if (!isOpen) return 0;
  bytesReceived += count;
  return count;
}

size_t Socket::Connection::CountWaiting() const {
  asio::error_code ignored;
  return phase == Phase::Connected ? line.available(ignored) : 0;
}

void Socket::Connection::Close() {
  const std::lock_guard lock(mutex);
  CloseLocked();
}

void Socket::Connection::CloseLocked() {
  asio::error_code ignored;
  // The exchange tells the old phase, so that only the first close shuts the line down. One that
  // is still connecting is left to the worker, which closes it in `Reach` or `Connect`.
  if (phase.exchange(Phase::Closed) == Phase::Connected) line.shutdown(tcp::socket::shutdown_both, ignored);
  // Ends the wait in `Reach` early, as the notification below ends the one in `WriteQueue`.
  context.stop();
  changed.notify_one();
}

Socket::State Socket::Connection::GetState() const {
  // Initialisers run in the order written, and `Receive` relies on it: keep `bytesReceived` before
  // `reader`.
  return {.phase = phase,
          .ports = ports,
          .bytesSent = bytesSent,
          .bytesReceived = bytesReceived,
          .reader = reader};
}

std::vector<Socket::Endpoint> Socket::Resolve(std::string_view host, uint16_t port) {
  if (host.empty()) throw Error("a host without a name");  // the empty name would stand for this machine
  asio::io_context context;
  asio::error_code failure;
  const auto found =
      tcp::resolver(context).resolve(host, std::to_string(port), tcp::resolver::numeric_service, failure);
  if (failure) throw Error("the host {} is unknown: {}", host, failure.message());

  std::vector<Endpoint> endpoints;
  for (const auto& entry : found) endpoints.push_back(ToEndpoint(entry.endpoint()));
  return endpoints;
}

Socket::Socket(const std::vector<Endpoint>& endpoints)
    : connection(std::make_shared<Connection>(endpoints)),
      worker(
          [connection = connection](const std::stop_token&) {
            // Neither call looks at the stop token. `WriteQueue` returns only once the phase is
            // Closed, which is why the worker is given `Close` as well.
            connection->Connect();
            connection->WriteQueue();
          },
          [connection = connection] { connection->Close(); }) {
  Connection::List& list = Singleton<Connection::List>();
  const std::lock_guard lock(list.mutex);
  std::erase_if(list.connections, [](const auto& known) { return known.expired(); });
  list.connections.push_back(connection);
}

Socket::~Socket() = default;

bool Socket::IsConnecting() const { return connection->Is(State::Phase::Connecting); }
bool Socket::IsConnected() const { return connection->Is(State::Phase::Connected); }
const Socket::Endpoint& Socket::GetPeer() const { return connection->GetPeer(); }
void Socket::Send(std::string_view bytes) { connection->Send(bytes); }
size_t Socket::Receive(std::span<char> range) { return connection->Receive(range); }
size_t Socket::CountWaiting() const { return connection->CountWaiting(); }
void Socket::Close() { connection->Close(); }

Socket::ReaderPause::ReaderPause(const Socket& socket) : socket(socket) {
  socket.connection->SetReader(State::Reader::Paused);
}
Socket::ReaderPause::~ReaderPause() { socket.connection->SetReader(State::Reader::Busy); }

std::vector<Socket::State> Socket::ListStates() {
  Connection::List& list = Singleton<Connection::List>();
  const std::lock_guard lock(list.mutex);
  std::vector<State> states;
  for (const auto& known : list.connections) {
    // The share keeps the connection alive while its state is read.
    if (const auto connection = known.lock()) states.push_back(connection->GetState());
  }
  return states;
}
}  // namespace platform
