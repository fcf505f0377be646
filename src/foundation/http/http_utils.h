#pragma once

#include <cstdint>
#include <string_view>

#include "platform/core/delegate.h"

// Text requests over http and https, from the main thread. Each has one outcome, which comes through
// `DriverHost::Invoke`: the text of an answer with status 200, or a status. A callback may be left out.
class HttpUtils {
 public:
  using DoneAction = platform::Action<std::string_view /*text*/>;
  using FailAction = platform::Action<int32_t /*status*/>;

  // The status of a URL that is of no use. It is logged, and reported inside the call.
  static constexpr int32_t NotAcceptable = 406;
  // The status after 15 seconds without an answer, also where the connection failed long before; at once for
  // an answer that breaks off or cannot be decoded.
  static constexpr int32_t RequestTimeout = 408;

  static void Get(std::string_view url, DoneAction onDone, FailAction onFail);
  // Has the relay at the URL `host` fetch `url`. The key travels with the message: it hides, and protects
  // nothing.
  static void GetEx(std::string_view host, std::string_view url, DoneAction onDone, FailAction onFail);
};
