#pragma once

#include <string>

#include "platform/core/error.h"

// The argument types of a listener or a trigger are not those of the event.
class EventException : public platform::Error {
 public:
  explicit EventException(const std::string& message) : Error(message) {}
  // The log shows the stack of `inner`.
  EventException(const std::string& message, const platform::Error& inner) : Error(message) {
    stack = inner.GetStack();
  }
};
