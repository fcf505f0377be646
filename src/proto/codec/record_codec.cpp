#include "proto/codec/record_codec.h"

namespace proto {
void Blame(std::string (*nameOfType)(), int number, std::string_view field, const wire::Error& fault) {
  if (!number) throw Error("{}: {}", nameOfType(), fault.what());
  throw Error("{}, field {}: {}", nameOfType(), field.empty() ? std::to_string(number) : field, fault.what());
}
}  // namespace proto
