#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "standin/http/http_server.h"

namespace standin {
// Where players keep their voice messages and portraits. A request of another form than theirs, or with a
// wrong signature, is refused with status 400.
//
// A new portrait waits for its review. Until that is approved, only its owner sees it.
class MediaEndpoints {
 public:
  // As the cfg names them, behind the server's address: "voiceUrl" and "photoServerPath".
  static constexpr std::string_view Voices = "/voice?";
  static constexpr std::string_view Photos = "/cgi-bin/icon?";

  // Takes the salts from the secrets of the client that runs.
  explicit MediaEndpoints(HttpServer& server);

  // Gives the id of the message.
  std::string KeepVoice(std::string_view bytes);
  // The messages by id.
  std::map<std::string, std::string> GetVoices() const;

  // `owner` is a cross_uuid. A portrait that is kept is approved.
  void KeepPhoto(std::string_view owner, std::string_view picture);
  enum class Verdict { Approved, Rejected };
  void Review(std::string_view owner, Verdict verdict);

 private:
  struct Store;

  const std::shared_ptr<Store> store;
};
}  // namespace standin
