#pragma once

#include "combat/range/entity_filter.h"
#include "combat/range/hit_ranges.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/core/singleton.h"

// Shows developers where the fights have just looked for somebody, in the editor and once it is switched on:
// for a second, in green for whom a cast is meant, in red whom its actions strike.
struct DrawRangeTools {
  static DrawRangeTools& Instance() { return platform::Singleton<DrawRangeTools>(); }

  // `sizes` are those of the shape's `Reset`.
  template <class Shape, class... Sizes>
  static void Draw(EntityFilterType caller, platform::Vector3 origin, Sizes... sizes) {
    constexpr float DEBUG_SHOW_TIME = 1;
    constexpr platform::Color Green{0, 1, 0, 1}, Red{1, 0, 0, 1};
    if (!Instance().ShowDebugRange || !EnginePropUtils::Instance().IsEditor) return;
    const platform::Color color = caller == EntityFilterType::SKILL_SUBJECT_FILTER ? Green : Red;
    BaseRange::Draw<Shape>(origin, color, DEBUG_SHOW_TIME, sizes...);
  }

  bool ShowDebugRange = false;
};
