#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "platform/core/error.h"

namespace platform {
// Why a request came to nothing. Dialogs pick their message by the words of its text, so that holds no URL,
// no path and no number but a status. Of a certificate it tells what is wrong, and may name the host.
class HttpError : public Error {
 public:
  enum class Kind {
    BadUrl,     // nothing was sent
    NoAnswer,   // no such host, no connection, an untrusted certificate, a time-out, a bad redirect
    BrokenOff,  // the headers came, but not the whole body
    Status,     // from `OrThrow`
    File,       // the body could not be saved
    Cancelled,  // by its caller or by the shut-down
  };

  HttpError(Kind kind, const std::string& text, int status = 0) : Error(text), kind(kind), status(status) {}
  // "The request failed: (404) Not Found"
  static HttpError OfStatus(int status);

  const Kind kind;
  const int status;  // 0 if no answer came
};

// True after a cancelled request: then there is nobody to tell.
bool WasCancelled(const std::exception& error);

// "Not Found" for 404. Empty for a status that has none.
std::string_view ReasonPhrase(int status);
}  // namespace platform
