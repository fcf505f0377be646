#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/core/routine.h"

// The server that keeps voice messages or portraits. `endpoint` is its URL up to where the query begins, and
// `parameters` are what follows the signature there, as "&chat_id=7". A text from outside goes through
// `EncodeFormText` before it gets into a URL.
//
// `Put` and `Ask` give the answer's body. A failure, also a silent server, is logged and gives none. They are
// routines for `DriverHost::Start`.
namespace foundation::media_server {
// Sends the bytes as Base64, and signs that text.
platform::Routine<std::optional<std::string>> Put(std::string endpoint, std::string bytes,
                                                  std::string parameters = {});
// `action` is "get" or "check", and `subject` the text that is signed: ids and numbers, not encoded.
platform::Routine<std::optional<std::string>> Ask(std::string endpoint, std::string action,
                                                  std::string subject, std::string parameters);

// The signature of such a text. The server of portraits names a photo's version by it.
std::string SignUpload(std::string_view text);

// What a server says of an upload, as "CODE,TEXT".
struct PutReply {
  static PutReply Read(std::string_view reply);

  std::string_view code, text;
  // The code's number: 0 if the upload is kept. None if the reply has another form.
  std::optional<int32_t> result;
};
}  // namespace foundation::media_server
