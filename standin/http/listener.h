#pragma once

#include <functional>
#include <memory>
#include <string>
#include <thread>

#include "standin/http/http_server.h"

namespace httplib {
struct Request;
struct Response;
class Server;
}  // namespace httplib

namespace standin {
// The library's server on a free port of the loopback. Each connection has a thread and one request, and the
// handler alone decides about ranges.
class Listener {
 public:
  using Handler = std::function<void(const httplib::Request&, httplib::Response&)>;

  Listener(HttpServer::Scheme scheme, const Handler& handler);
  // Waits for the handlers that run.
  ~Listener();

  const std::string& Address() const { return address; }

 private:
  const std::unique_ptr<httplib::Server> server;
  std::string address;
  std::jthread accepting;
};

// A port of the loopback that is taken, so that nobody else gets it, and where nobody listens.
class DeadPort {
 public:
  DeadPort();
  ~DeadPort();
  DeadPort(const DeadPort&) = delete;
  DeadPort& operator=(const DeadPort&) = delete;

  const std::string& Address() const { return address; }

 private:
  const int descriptor;
  std::string address;
};
}  // namespace standin
