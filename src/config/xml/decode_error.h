#pragma once

#include "platform/core/error.h"

namespace config {
// A text is no table. The fault lies with the text alone, so another copy of it may do.
class DecodeError : public platform::Error {
 public:
  using Error::Error;
};
}  // namespace config
