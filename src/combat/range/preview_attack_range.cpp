#include "combat/range/preview_attack_range.h"

#include <algorithm>

#include "combat/range/ground_mark.h"
#include "config/lookups/units.h"
#include "engine/core/update/game_tween_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/time/timer_heap.h"
#include "graphics/effects/ground_marks.h"
#include "platform/math/scalar.h"
#include "platform/render/mesh_renderer.h"

using namespace platform;

namespace {
struct TintNames : foundation::Names<TintNames> {
  const std::string _BaseColor = Text(11112);
  const std::string _InternalAlpha = Text(11113);
};

// The template's own component writes both values in each frame. So it gets them, too, and is switched off
// while they fade.
void SetMaterialProp(SceneObject& object, Color color, float fadeStart, float fadeTime) {
  const Ref<MeshRenderer> renderer = object.Get<MeshRenderer>();
  const Ref<Material> material = renderer ? renderer->GetOwnMaterial() : nullptr;
  if (!material) return;
  const TintNames& names = TintNames::Instance();
  const Color tint{color.r, color.g, color.b, color.a * material->GetColor(names._BaseColor).a};
  const float internalAlpha = color.a * material->GetFloat(names._InternalAlpha);
  material->SetColor(names._BaseColor, tint);
  material->SetFloat(names._InternalAlpha, internalAlpha);
  GameTweenUtils::instance().AddTween(object, 0, fadeStart, fadeTime, color, GameTweenType::SUB);

  const auto mark = object.Get<graphics::ScaledMark>();
  if (!mark) return;
  mark->baseColor = tint;
  mark->internalAlpha = internalAlpha;
  TimerHeap::AddTimer(ToInt<uint32_t>(fadeStart * config::MsPerSecond), 0,
                      Action<bool>::Of<&Component::SetEnabled>(mark.Get()), false);
}
}  // namespace

void PreviewAttackRange::DrawEarlyWarningByRangeType(const Matrix& source, const std::vector<int32_t>& sizes,
                                                     const std::vector<int32_t>& originAdjust, float duration,
                                                     Color color, float dynamicTime) {
  if (sizes.empty()) return;
  const float fadeStart = std::max(duration - dynamicTime, 0.0f);
  const combat::GroundMark circle{
      .shape = TargetRangeType::SphereRange,
      .position = combat::GroundMark::PlaceOf(source, originAdjust, 0),
      .length = static_cast<float>(sizes.front()) / config::CmPerMetre,
      .growth = fadeStart,
      .ms = ToInt<uint32_t>(RoundEven(static_cast<double>(duration) * config::MsPerSecond)),
  };
  circle.Lay(combat::GroundMark::Paint::Unowned(
      [=](SceneObject& object, bool /*isFill*/) { SetMaterialProp(object, color, fadeStart, dynamicTime); }));
}
