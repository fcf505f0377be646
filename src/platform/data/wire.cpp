#include "platform/data/wire.h"

#include <cmath>

namespace platform::wire {
void Reader::Skip() {
  switch (type) {
    case Type::Varint: Varint(); break;
    case Type::Fixed32: Fixed32(); break;
    case Type::Fixed64: Fixed64(); break;
    case Type::Bytes: Bytes(); break;
    default:
      Message([this] {
        while (Next()) Skip();
      });
  }
}

float Reader::Narrow(double value) {
  const auto narrowed = static_cast<float>(value);
  if (std::isinf(narrowed) && !std::isinf(value)) Fail("number beyond a float");
  return narrowed;
}

void Reader::Fail(const char* fault) { throw Error(fault); }
}  // namespace platform::wire
