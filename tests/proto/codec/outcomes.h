#pragma once

#include <string>
#include <string_view>

#include "proto/codec/data_serializer.h"
#include "support/hex.h"

namespace proto {
template <class T> std::string ToText(const T& value);  // the test includes record_text.h
}

// What the codec makes of a value or of bytes, as a text: so each case is one expectation.
namespace test {
// What `work` gives, or "error: " and its message.
std::string Outcome(auto&& work) {
  try {
    return work();
  } catch (const proto::Error& error) {
    return std::string("error: ") + error.what();
  }
}

template <class T> std::string Written(const T& value) {
  return Outcome([&] { return ToHex(DataSerializer::Write(value)); });
}

template <class T> std::string ReadAs(std::string_view hex) {
  return Outcome([&] { return proto::ToText(DataSerializer::Read<T>(FromHex(hex))); });
}

template <class T> std::string Rewritten(std::string_view hex) {
  return Written(DataSerializer::Read<T>(FromHex(hex)));
}

// A field with that header, the length of `hex` and `hex`.
inline std::string Nest(std::string_view header, std::string_view hex = "") {
  std::string bytes = FromHex(header);
  const std::string inner = FromHex(hex);
  size_t length = inner.size();
  for (; length > 0x7F; length >>= 7) bytes += static_cast<char>(length | 0x80);
  return ToHex(bytes + static_cast<char>(length) + inner);
}
}  // namespace test
