#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "standin/http/http_server.h"

namespace standin {
struct ReportedError {
  std::string bundleName;
  std::string playerInfo;
  std::string bug;
  std::string force;
  std::string time;
};

struct ReportedEvent {
  std::string head;  // what stands behind the path and before the JSON: "0|"
  std::vector<std::pair<std::string, std::string>> fields;
};

// Where an operator collects what his clients report. A request of another form than theirs, or an error with
// a wrong signature, is refused with status 400 and not kept.
class UploadEndpoints {
 public:
  static constexpr std::string_view ErrorPath = "/uploadlog/common.php";
  static constexpr std::string_view LogPath = "/fulllog";
  static constexpr std::string_view EventPath = "/events/";

  // Takes the signing key from the secrets of the client that runs. The server keeps answering without it.
  explicit UploadEndpoints(HttpServer& server);

  // What has arrived since the last call, in that order.
  std::vector<ReportedError> TakeErrors();
  std::vector<ReportedEvent> TakeEvents();
  // The logs by file name, joined from their fragments and without the lines that frame them. A log that
  // isn't whole yet waits for the next call.
  std::map<std::string, std::string> TakeLogs();

 private:
  struct Store;

  const std::shared_ptr<Store> store;
};
}  // namespace standin
