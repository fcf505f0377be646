#include "standin/http/listener.h"

#include <httplib.h>
#include <openssl/x509.h>

#include <algorithm>
#include <future>
#include <vector>

#include "platform/core/error.h"

namespace standin {
namespace {
constexpr const char* Loopback = "127.0.0.1";

// The library refuses a query with a "?" in it, which other servers take. This hides them from it.
class QueryHider final : public httplib::Stream {
 public:
  static constexpr char Mask = '\x01';

  explicit QueryHider(Stream& inner) : inner(inner) {}

  ssize_t read(char* bytes, size_t size) override {
    const ssize_t count = inner.read(bytes, size);
    for (ssize_t index = 0; index < count && isInFirstLine; ++index) {
      if (bytes[index] == '?' && std::exchange(isInQuery, true)) bytes[index] = Mask;
      isInFirstLine = bytes[index] != '\n';
    }
    return count;
  }

  ssize_t write(const char* bytes, size_t size) override { return inner.write(bytes, size); }
  bool is_readable() const override { return inner.is_readable(); }
  bool is_writable() const override { return inner.is_writable(); }
  void get_remote_ip_and_port(std::string& ip, int& port) const override {
    inner.get_remote_ip_and_port(ip, port);
  }
  void get_local_ip_and_port(std::string& ip, int& port) const override {
    inner.get_local_ip_and_port(ip, port);
  }
  socket_t socket() const override { return inner.socket(); }

 private:
  Stream& inner;
  bool isInFirstLine = true;
  bool isInQuery = false;
};

class PlainServer final : public httplib::Server {
  bool process_and_close_socket(socket_t socket) override {
    const auto prepare = [](httplib::Request& request) {
      std::ranges::replace(request.target, QueryHider::Mask, '?');
      request.ranges.clear();
    };
    const auto serve = [&](httplib::Stream& stream) {
      QueryHider hider(stream);
      bool isClosed = false;
      return process_request(hider, true, isClosed, prepare);
    };
    const bool served =
        httplib::detail::process_client_socket(socket, read_timeout_sec_, 0, write_timeout_sec_, 0, serve);
    close(socket);
    return served;
  }
};

// A server whose certificate is right in all but that it signs itself.
std::unique_ptr<httplib::Server> MakeUntrustedServer() {
  constexpr long DaySeconds = 24 * 3600;
  const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
  const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
  X509_NAME* name = X509_get_subject_name(certificate.get());
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>(Loopback), -1, -1, 0);
  X509_set_issuer_name(certificate.get(), name);
  X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -DaySeconds);
  X509_gmtime_adj(X509_getm_notAfter(certificate.get()), DaySeconds);
  X509_set_pubkey(certificate.get(), key.get());
  X509_sign(certificate.get(), key.get(), EVP_sha256());
  return std::make_unique<httplib::SSLServer>(certificate.get(), key.get());
}

// Where the library reads the body by itself, it refuses a form of more than 8 KB.
httplib::Server::HandlerWithContentReader WithWholeBody(const Listener::Handler& handler) {
  return
      [handler](httplib::Request request, httplib::Response& response, const httplib::ContentReader& read) {
        const bool isWhole = read([&](const char* bytes, size_t size) {
          request.body.append(bytes, size);
          return true;
        });
        if (isWhole) handler(request, response);
      };
}

// No number of answers that are held back keeps another request waiting.
class ThreadForEach final : public httplib::TaskQueue {
 public:
  void enqueue(std::function<void()> task) override {
    std::erase_if(tasks, [](const std::future<void>& known) {
      return known.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    tasks.push_back(std::async(std::launch::async, std::move(task)));
  }
  void shutdown() override { tasks.clear(); }

 private:
  std::vector<std::future<void>> tasks;
};
}  // namespace

Listener::Listener(HttpServer::Scheme scheme, const Handler& handler)
    : server(scheme == HttpServer::Scheme::Http ? std::make_unique<PlainServer>() : MakeUntrustedServer()) {
  const auto withBody = WithWholeBody(handler);
  server->Get(".*", handler).Post(".*", withBody).Put(".*", withBody);
  server->set_tcp_nodelay(true);
  socket_t listening = INVALID_SOCKET;
  server->set_socket_options([&](socket_t socket) { listening = socket; });
  const int port = server->bind_to_any_port(Loopback);
  if (port < 0) throw platform::Error("the stand-in HTTP server cannot listen");
  listen(listening, SOMAXCONN);  // the library's queue is so short that a burst would wait for a second
  address = fmt::format("{}://{}:{}", scheme == HttpServer::Scheme::Http ? "http" : "https", Loopback, port);

  // The library makes its queue once it runs, and only from then on can it be stopped.
  const auto runs = std::make_shared<std::promise<void>>();
  const std::future<void> running = runs->get_future();
  server->new_task_queue = [runs] {
    runs->set_value();
    return new ThreadForEach();
  };
  accepting = std::jthread([this] { server->listen_after_bind(); });
  running.wait();
}

Listener::~Listener() { server->stop(); }

DeadPort::DeadPort() : descriptor(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof place;
  sockaddr* generic = reinterpret_cast<sockaddr*>(&place);
  if (bind(descriptor, generic, size) != 0 || getsockname(descriptor, generic, &size) != 0)
    throw platform::Error("no port of the loopback is free");
  address = fmt::format("http://{}:{}", Loopback, ntohs(place.sin_port));
}

DeadPort::~DeadPort() { close(descriptor); }
}  // namespace standin

#ifdef __SANITIZE_THREAD__
// The library is not instrumented, so the guards of its static tables are unseen, and the first two requests
// that meet would count as a race.
extern "C" const char* __tsan_default_suppressions() { return "called_from_lib:libcpp-httplib.so\n"; }
#endif
