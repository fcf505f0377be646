#pragma once

#include <cstdint>
#include <string_view>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "platform/core/singleton.h"

// A call that may bring about the next one of its kind inside itself, as a buff may add buffs. Once too many
// lie in each other, they are cut off until the outermost is done: what adds itself twice would else do so
// 65,536 times.
template <class Kind> class Cascade {
 public:
  Cascade() { ++chain.length; }
  Cascade(const Cascade&) = delete;
  Cascade& operator=(const Cascade&) = delete;
  ~Cascade() {
    if (--chain.length == 0) chain.isCut = false;
  }

  // The line tells of the first that is cut off, by its id.
  bool IsCut(std::string_view line, int32_t id) const {
    constexpr int Most = 16;
    if (chain.length > Most && !std::exchange(chain.isCut, true)) LoggerHelper::Error(line, id);
    return chain.isCut;
  }

 private:
  struct Chain {
    int length = 0;
    bool isCut = false;
  };
  Chain& chain = platform::Singleton<Chain>();
};
