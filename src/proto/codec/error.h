#pragma once

#include "platform/core/error.h"

namespace proto {
// Ends a read or a write. It names the record and the field, where there is one to blame.
class Error : public platform::Error {
 public:
  using platform::Error::Error;
};
}  // namespace proto
