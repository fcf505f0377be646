#include "proto/codec/int_list.h"

#include "platform/data/wire.h"

namespace proto {
namespace {
constexpr int ElementField = 1;
}  // namespace

std::string EncodeInts(std::span<const int32_t> values) {
  platform::wire::Writer out;
  for (const int32_t value : values) out.Int32(ElementField, value);
  return std::string(out.GetBytes());
}

std::vector<int32_t> DecodeInts(std::string_view bytes) {
  std::vector<int32_t> values;
  platform::wire::Reader in(bytes);
  while (const int field = in.Next()) {
    if (field == ElementField) {
      values.push_back(in.Int32());
    } else {
      in.Skip();
    }
  }
  return values;
}
}  // namespace proto
