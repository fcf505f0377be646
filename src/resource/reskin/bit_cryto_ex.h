#pragma once

#include "foundation/crypto/bit_cryto.h"
#include "foundation/text/value_parsers.h"

class BitCrytoEx : public BitCryto {
 public:
  explicit BitCrytoEx(std::string_view key) : BitCryto(CommonUtils::ParseListAny<int16_t>(key)) {}
};
