/*
 * Drives the flow and the one or two flashes of a set of materials. Show stores the settings and
 * writes them to the materials, SwitchKeywords picks the shader variant, and OnFrame then writes
 * the strengths and turns that change with game time. The materials come from SetMaterials or, in
 * the Windows editor, from the object's own renderer. A null material in the list is passed over.
 */
#include "graphics/effects/flow_flash_effect.h"

#include <cmath>

#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/core/clock.h"
#include "platform/core/engine_log.h"
#include "platform/math/quaternion.h"
#include "platform/render/camera.h"
#include "platform/render/renderer.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
struct FlowFlashProperties : foundation::Names<FlowFlashProperties> {
  const std::string _FlowTex = Text(659), _FlowColor = Text(660), _FlowSpeedX = Text(661);
  const std::string _FlashCubeTex = Text(662), _FlashColor = Text(663), _FlashStrength = Text(664);
  const std::string _FlashColor2 = Text(665), _FlashStrength2 = Text(666);
};

Matrix TurnBy(float degrees) {
  return Matrix::Compose({}, Quaternion::AngleAxis(degrees, Vector3::Up), {1, 1, 1});
}

// The turn of the first flash, in degrees. Only the time since the last full turn counts, so it stays exact
// for days.
float FirstFlash(const FlowFlash& flash, double time) {
  // Also keeps the division below from meeting a round time of 0.
  if (flash.FlashStrength <= 0 || flash.RoundTime <= 0) return 0;
  // With a round time of 3, second 7 is one second into a turn and gives 120 degrees.
  return static_cast<float>(std::fmod(time, flash.RoundTime)) / flash.RoundTime * 360;
}

// The second flash shines while its window is open.
struct Window {
  bool isOpen = false;
  float angle = 0;
};

// Turns a full circle forth in the first half of the window and a full circle back in the second.
// With a cycle of 12, a start of 9 and a length of 1.5, second 21.3 is 0.3 into the window and
// gives 144 degrees; second 22.05 gives -144. A length of 0 never opens the window, so nothing is
// divided by it.
Window SecondFlash(const FlowFlash& flash, double time) {
  if (flash.CycleTime <= 0) return {};
  const float since = static_cast<float>(std::fmod(time, flash.CycleTime)) - flash.StartTime2;
  if (since < 0 || since >= flash.RoundTime2) return {};
  const float half = flash.RoundTime2 / 2;
  return {true, since < half ? since / flash.RoundTime2 * 720 : (since - half) / flash.RoundTime2 * -720};
}

// By how much the second flash is turned, so that it stays on the side of whoever looks.
float AngleOfView() {
  const Ref<Camera> camera = Camera::Rendering();
  if (!camera) return 180;
  const Vector3 forward = camera->GetTransform().GetForward();
  const float angle = Angle(forward, Vector3::Forward);
  // Angle has no sign, so the side is taken from x: a camera that looks along +x gives -90.
  return forward.x < 0 ? angle : -angle;
}
}  // namespace

void FlowFlashEffect::Show(const FlowFlash& newFlash) {
  flash = newFlash;
  const FlowFlashProperties& names = FlowFlashProperties::Instance();
  for (const Ref<Material>& material : materials) {
    if (!material) continue;
    if (flash.FlowTex) material->SetTexture(names._FlowTex, flash.FlowTex);
    material->SetColor(names._FlowColor, flash.FlowColor);
    material->SetFloat(names._FlowSpeedX, flash.FlowSpeed.x);
    material->SetFloat("_FlowSpeedY", flash.FlowSpeed.y);
    if (flash.FlashCubeTex) material->SetTexture(names._FlashCubeTex, flash.FlashCubeTex);
    material->SetColor(names._FlashColor, flash.FlashColor);
    material->SetFloat(names._FlashStrength, flash.FlashStrength);
    material->SetColor(names._FlashColor2, flash.FlashColor2);
    material->SetFloat(names._FlashStrength2, flash.FlashStrength2);
  }
  // UseLayer2 may have changed, and it decides which keyword is on.
  SwitchKeywords();
}

void FlowFlashEffect::EnableEffect(bool on) {
  isOn = on;
  SwitchKeywords();
}

// At most one of the two keywords is on, and neither while the effect is off.
void FlowFlashEffect::SwitchKeywords() {
  for (const Ref<Material>& material : materials) {
    if (!material) continue;
    material->keywords.Set("_FLOW_FLASH_ON", isOn && !flash.UseLayer2);
    material->keywords.Set("_FLOW_FLASH2_ON", isOn && flash.UseLayer2);
  }
}

void FlowFlashEffect::OnCreated() {
  if (EnginePropUtils::Instance().Platform != RuntimePlatform::WindowsEditor) return;
  if (flash.UseLayer2) CheckTimes();
  const Ref<Renderer> renderer = GetOwner().Get<Renderer>();
  if (!renderer) return;
  for (const Ref<Material>& material : renderer->GetOwnMaterials()) {
    // Only materials that know the flash texture are driven; others on the same renderer stay
    // untouched.
    if (material && material->HasProperty(FlowFlashProperties::Instance()._FlashCubeTex))
      materials.push_back(material);
  }
  Show(flash);
}

void FlowFlashEffect::CheckTimes() {
  constexpr float Tolerance = 0.001f;
  const float rounds = flash.CycleTime / flash.RoundTime;
  const auto refuse = [this](std::string_view why) {
    EngineLog::Error(why);
    SetEnabled(false);
  };
  // 12 by 3 passes, 10 by 3 does not. A whole number makes each cycle begin with the first flash
  // at 0 degrees. The test is negated so that a round time of 0, which ends in NaN, is refused
  // too.
  if (!(std::abs(rounds - std::round(rounds)) < Tolerance)) refuse("Cycle Time必须为Round Time的整数倍！");
  // Past the end of the cycle the time starts again at 0, which would cut the second flash short.
  if (flash.StartTime2 + flash.RoundTime2 > flash.CycleTime)
    refuse("Start Time 2 + Round Time 2不能大于Cycle Time！");
}

void FlowFlashEffect::OnFrame() {
  if (!isOn || materials.empty()) return;
  // Read once, so that all materials turn in step.
  const double time = Clock::GameTime();
  const bool hasSecond = flash.UseLayer2 && flash.FlashStrength2 > 0;
  const Window second = hasSecond ? SecondFlash(flash, time) : Window();
  const Matrix turn = TurnBy(FirstFlash(flash, time));
  const FlowFlashProperties& names = FlowFlashProperties::Instance();
  const Matrix secondTurn = hasSecond ? TurnBy(second.angle + AngleOfView()) : Matrix();
  for (const Ref<Material>& material : materials) {
    if (!material) continue;
    material->SetFloat(names._FlashStrength, flash.FlashStrength);
    // Outside its window the second flash is hidden by a strength of 0, while its keyword stays
    // on.
    material->SetFloat(names._FlashStrength2, second.isOpen ? flash.FlashStrength2 : 0);
    material->SetMatrix("_FlashNormalRotM", turn);
    material->SetMatrix("_FlashNormalRotM2", secondTurn);
  }
}
