#pragma once

#include <cstdint>
#include <utility>

#include "platform/core/singleton.h"

namespace graphics {
enum class ThreeLevels : int32_t { High, Medium, Low };

// Gives `Owner` one quality level for the whole client. It begins at `High`, as if that had been applied.
// To act on a change, `Owner` has an `OnChangeQualityLevel` of its own.
template <class Owner, class Levels> class SharedQuality {
 public:
  using Quality = Levels;

  static Quality QualityLevel() { return Current(); }
  static void SetQualityLevel(Quality level) {
    if (std::exchange(Current(), level) != level) Owner::OnChangeQualityLevel();
  }

 protected:
  static void OnChangeQualityLevel() {}

 private:
  struct Stored {
    Quality level = Quality::High;
  };
  static Quality& Current() { return platform::Singleton<Stored>().level; }
};
}  // namespace graphics
