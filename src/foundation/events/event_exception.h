#pragma once

#include <exception>
#include <string>
#include <utility>

#include "platform/core/error.h"

// The argument types of a listener or a trigger are not those of the event.
class EventException : public platform::Error {
 public:
  explicit EventException(const std::string& message, std::exception_ptr inner = nullptr)
      : Error(message), inner(std::move(inner)) {}

  const std::exception_ptr inner;
};
