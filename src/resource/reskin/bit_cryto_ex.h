#pragma once

#include <string_view>

#include "foundation/crypto/bit_cryto.h"
#include "foundation/text/value_parsers.h"

// A `BitCryto` whose key is a text such as "12, 7,-3". Raises for one without numbers.
struct BitCrytoEx : BitCryto {
  explicit BitCrytoEx(std::string_view key) : BitCryto(CommonUtils::ParseListAny<int16_t>(key)) {}
};
