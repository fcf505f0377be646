#include "combat/range/early_warning.h"

#include "combat/data/item_of.h"
#include "combat/range/ground_mark.h"
#include "combat/range/matrix_tools.h"
#include "combat/range/origin_adjust.h"
#include "combat/skill/skill_manager.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/units.h"
#include "graphics/effects/ground_marks.h"
#include "platform/math/scalar.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
void SetColors(SceneObject& object, bool isFill) {
  constexpr Color OutlineColor{1, 0.16078432f, 0.16078432f}, FillColor{0.827451f, 0.043137256f, 0.043137256f};
  const auto mark = object.Get<graphics::ScaledMark>();
  if (!mark) return;
  mark->thickness = 0.03f;
  mark->internalAlpha = isFill ? 0.7f : 0.4f;
  mark->baseColor = isFill ? FillColor : OutlineColor;
}

// 0.8 s may come as a little less, and is 800 ms all the same.
uint32_t ToMs(double seconds) {
  constexpr double MicrosecondsPerMs = 1000;
  return ToInt<uint32_t>(RoundEven(seconds * config::MsPerSecond * MicrosecondsPerMs) / MicrosecondsPerMs);
}
}  // namespace

void EarlyWarning::DrawEarlyWarningByRangeType(EntityCreature& owner, const Matrix& source,
                                               TargetRangeType shape, const std::vector<int32_t>& sizes,
                                               const std::vector<int32_t>& originAdjust, float duration) {
  const size_t needed = shape == TargetRangeType::SphereRange ? 1 : 2;
  if (sizes.size() < needed) return;
  const auto first = static_cast<float>(ItemOf(sizes, 0)), second = static_cast<float>(ItemOf(sizes, 1));
  const combat::GroundMark mark{
      .shape = shape,
      .position =
          combat::GroundMark::PlaceOf(source, originAdjust, global_params_helper::early_warning_adjust_y()),
      .direction = OriginAdjust(originAdjust).turn * Unit(MatrixTools::forward(source)),
      .length = first / config::CmPerMetre,
      .width = second / config::CmPerMetre,
      .angle = second,
      .growth = duration,
      .ms = ToMs(duration),
      .owner = owner.skillManager->inServerMode() ? owner.id : 0,
  };
  mark.Lay(combat::GroundMark::Paint::Of<&SetColors>());
}
