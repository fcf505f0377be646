#include "graphics/effects/twinkle_rim.h"

#include <cmath>

#include "foundation/text/a10001.h"
#include "platform/core/clock.h"

using namespace platform;

namespace {
struct RimNames : foundation::Names<RimNames> {
  const std::string Unready = Text(652);  // the shader of a material that is about to be replaced
  const std::string Strength = Text(653), Color = Text(654);
};

constexpr float ManyTurns = 3141.5928f;  // radians; larger angles would become coarse
}  // namespace

void TwinkleRim::SetRimColor(Color color) {
  if (const Ref<Material> material = GetMaterial()) material->SetColor(RimNames::Instance().Color, color);
}

void TwinkleRim::ResetRim() {
  const Ref<Material> material = GetMaterial();
  if (!material || !isReady) return;
  material->SetFloat(RimNames::Instance().Strength, ownStrength);
  material->SetColor(RimNames::Instance().Color, ownColor);
}

void TwinkleRim::OnEnabled() {
  const RimNames& names = RimNames::Instance();
  const Ref<Material> material = GetMaterial();
  if (isReady || !material || !material->shader || material->shader->name == names.Unready) return;
  if (!material->HasProperty(names.Strength)) return SetEnabled(false);
  ownStrength = material->GetFloat(names.Strength);
  ownColor = material->GetColor(names.Color);
  isReady = true;
}

void TwinkleRim::OnFrame() {
  if (!isReady) OnEnabled();
  const Ref<Material> material = GetMaterial();
  if (!material || !isReady) return;
  _Angle += _Frequency * Clock::Delta();
  if (_Angle > ManyTurns) _Angle -= ManyTurns;
  const float share = (std::sin(_Angle) + 1) / 2;
  material->SetFloat(RimNames::Instance().Strength, std::lerp(_MinStreng, _MaxStreng, share));
}
