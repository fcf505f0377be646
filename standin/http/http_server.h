#pragma once

#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace standin {
struct RecordedRequest {
  std::string method;
  std::string path;   // decoded, from its "/"
  std::string query;  // as it was sent, without its "?"
  std::map<std::string, std::string> headers;
  std::string body;
  std::string version;               // "HTTP/1.1"
  std::vector<std::string> relayed;  // the four texts of a request to the relay, deciphered
};

// What goes wrong with the answers for one path: `{.status = 503}`, `{.cutAfter = 10}`.
struct Fault {
  // The n-th request for the path from now on, counted from 1, and no other.
  int onlyRequest = 0;
  // In place of the answer. Its body is "status 503".
  int status = 0;
  // Where a status of the 300s leads.
  std::string location = {};
  // Gets the body as it would be sent: packed, enciphered or cut to its range.
  std::function<void(std::string& body)> change = {};
  // The whole length is announced, and the connection closed after so many bytes.
  std::optional<size_t> cutAfter = {};
  // After so many bytes the rest of the body is held back until `Release`.
  std::optional<size_t> holdAfter = {};
  bool ignoreRange = false;
  // The answer ends with its connection.
  bool hideLength = false;
  bool emptyBody = false;
};

// Serves a folder on a free port of the loopback, from its making to its end, and may outlive any client.
// In .xml files "${address}" becomes its own. It answers byte ranges, and packs for whoever accepts gzip.
// Any thread may use it. A path is written from its "/", not encoded and without a query.
class HttpServer {
 public:
  enum class Scheme { Http, UntrustedHttps };

  // A POST to this path is an enciphered request for another URL of this server.
  static constexpr std::string_view RelayPath = "/relay";

  // Without a folder the server has only what is put.
  explicit HttpServer(std::string folder = "", Scheme scheme = Scheme::Http);
  ~HttpServer();

  // "http://127.0.0.1:port"
  const std::string& Address() const;
  // An address like the server's, where every connection is refused.
  const std::string& DownAddress() const;

  // Served like a file, and before one of that name. A POST is answered as a GET is.
  void Put(std::string_view path, std::string bytes);

  // The text of the answer. Without one the request is refused with status 400.
  using Handler = std::function<std::optional<std::string>(const RecordedRequest&)>;
  // Answers, on any thread, whatever path begins so, unless a fault gives a status.
  void Handle(std::string_view pathStart, Handler handler);

  // The fault stands until it is cleared or another is set. Faults for only one request stand side by side,
  // and win.
  void SetFault(std::string_view path, Fault fault);
  void ClearFault(std::string_view path);

  // Requests for the path, or only the n-th from now on, are recorded and then wait; `Mailbox::Settle` passes
  // over them once they do.
  void HoldBack(std::string_view path, int onlyRequest = 0);
  // Answers that are held back go on, to meet what was put or set meanwhile, and `Settle` waits for them
  // again.
  void Release(std::string_view path);

  // The requests that have arrived since the last call, in that order.
  std::vector<RecordedRequest> TakeRequests();

 private:
  class Site;

  const std::unique_ptr<Site> site;
};
}  // namespace standin
