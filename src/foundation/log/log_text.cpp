#include "foundation/log/log_text.h"

#include "platform/core/error.h"

namespace foundation {
// Only our own exceptions know where they were thrown.
std::string InnermostStack(const std::exception& error) {
  std::string inner;
  if (const auto* nest = dynamic_cast<const std::nested_exception*>(&error); nest && nest->nested_ptr()) {
    try {
      nest->rethrow_nested();
    } catch (const std::exception& nested) {
      inner = InnermostStack(nested);
    } catch (...) {
    }
  }
  const auto* ours = dynamic_cast<const platform::Error*>(&error);
  return inner.empty() && ours ? ours->GetStack().Text() : inner;
}

std::string Describe(const std::exception& error) { return error.what() + InnermostStack(error); }
}  // namespace foundation
