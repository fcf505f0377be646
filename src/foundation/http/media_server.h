#pragma once

#include <optional>
#include <string>

#include "platform/core/routine.h"

// The server that keeps voice messages or portraits. `endpoint` is its URL up to where the query begins, and
// `parameters` are what follows the signature there, as "&chat_id=7". A text from outside goes through
// `EncodeFormText` before it gets into a URL.
//
// Both operations give the answer's body. A failure, also a silent server, is logged and gives none. They are
// routines for `DriverHost::Start`.
namespace foundation::media_server {
// Sends the bytes as Base64, and signs that text.
platform::Routine<std::optional<std::string>> Put(std::string endpoint, std::string bytes,
                                                  std::string parameters = {});
// `action` is "get" or "check", and `subject` the text that is signed: ids and numbers, not encoded.
platform::Routine<std::optional<std::string>> Ask(std::string endpoint, std::string action,
                                                  std::string subject, std::string parameters);
}  // namespace foundation::media_server
