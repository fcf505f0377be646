#pragma once

#include <string>

#include "platform/core/error.h"

// A failure of the remote calls.
class RPCException : public platform::Error {
 public:
  explicit RPCException(const std::string& message) : Error(message) {}
  // The log shows the stack of `inner`.
  RPCException(const std::string& message, const platform::Error& inner) : Error(message) {
    stack = inner.GetStack();
  }
};
