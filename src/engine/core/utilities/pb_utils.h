#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace GameData {
class XMLSerializer;
}

// The codec of the config tables, for the scripts.
class PBUtils {
 public:
  static const GameData::XMLSerializer& GetXMLSerializer();

  // Raises if the range is not inside the bytes, or holds no list of integers.
  static std::vector<int32_t> BytesDesToIntArray(std::string_view bytes, int32_t start, int32_t length);
};
