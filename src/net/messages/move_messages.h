#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// What the client has moved. Angles are in units of 2 degrees, places in hundredths of a metre. `Encode`
// gives the body as it is sent, which lasts until the next call.

// The player's own entity.
class MovePluto {
 public:
  std::string_view Encode(uint8_t eulerAnglesX, uint8_t eulerAnglesY, uint8_t eulerAnglesZ, int32_t x,
                          int32_t y, int32_t z);

 private:
  std::string encodeBuff;
};

// Another entity, which the client steers.
class OthersMovePluto {
 public:
  std::string_view Encode(uint32_t entityID, uint8_t eulerAnglesX, uint8_t eulerAnglesY, uint8_t eulerAnglesZ,
                          int32_t x, int32_t y, int32_t z);

 private:
  std::string encodeBuff;
};

// One part of a boss.
class BossPartMovePluto {
 public:
  std::string_view Encode(uint32_t entityID, uint8_t partID, int32_t x, int32_t y, int32_t z);

 private:
  std::string encodeBuff;
};
