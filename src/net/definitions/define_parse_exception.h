#pragma once

#include "platform/core/error.h"

// The entity definitions cannot be loaded, or lack what a message asks for.
class DefineParseException : public platform::Error {
 public:
  using Error::Error;
};
