/*
 * Swings the rim strength of a material along a sine wave. Until the material is ready, `OnFrame`
 * calls `OnEnabled` again; once that has stored the material's own strength and colour, each frame
 * writes a new strength, and `ResetRim` can bring the stored values back.
 */
#include "graphics/effects/twinkle_rim.h"

#include <cmath>

#include "foundation/text/a10001.h"
#include "platform/core/clock.h"

using namespace platform;

namespace {
struct RimNames : foundation::Names<RimNames> {
  const std::string _RimStrength = Text(653), _RimColor = Text(654);
  const std::string UnreadyShader = Text(652);  // of a material that is about to be replaced
};

// This is 500 full turns, so taking it off leaves the sine practically where it was.
constexpr float ManyTurns = 3141.5928f;  // radians; larger angles would become coarse
}  // namespace

void TwinkleRim::SetRimColor(Color color) {
  if (const Ref<Material> material = GetMaterial()) material->SetColor(RimNames::Instance()._RimColor, color);
}

void TwinkleRim::ResetRim() {
  const Ref<Material> material = GetMaterial();
  if (!material || !isReady) return;
  material->SetFloat(RimNames::Instance()._RimStrength, ownStrength);
  material->SetColor(RimNames::Instance()._RimColor, ownColor);
}

void TwinkleRim::OnEnabled() {
  const RimNames& names = RimNames::Instance();
  const Ref<Material> material = GetMaterial();
  if (isReady || !material || !material->shader || material->shader->name == names.UnreadyShader) return;
  if (!material->HasProperty(names._RimStrength)) return SetEnabled(false);
  // Must be read before the first write in `OnFrame`, or a pulsed strength would be taken for the
  // material's own.
  ownStrength = material->GetFloat(names._RimStrength);
  ownColor = material->GetColor(names._RimColor);
  isReady = true;
}

void TwinkleRim::OnFrame() {
  if (!isReady) OnEnabled();
  const Ref<Material> material = GetMaterial();
  if (!material || !isReady) return;
  _Angle += _Frequency * Clock::Delta();
  if (_Angle > ManyTurns) _Angle -= ManyTurns;
  // The sine from -1 to 1 becomes a share from 0 to 1: with the default strengths, a sine of 0
  // gives 1.25.
  const float share = (std::sin(_Angle) + 1) / 2;
  material->SetFloat(RimNames::Instance()._RimStrength, std::lerp(_MinStreng, _MaxStreng, share));
}
