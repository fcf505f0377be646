#include "act/actor/act_foot_step.h"

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "foundation/text/a10001.h"
#include "platform/physics/physics.h"

using namespace platform;

namespace {
// The way begins inside its own capsule, which doesn't count so. At its feet it would begin on the very
// ground that it looks for.
bool StandsInWater(const ACTActor& actor) {
  constexpr float Reach = 50;
  const Vector3 feet = actor.GetPosition();
  const Ref<CharacterCapsule> capsule = actor.actorController->GetController();
  const float lift = capsule ? capsule->GetCenter().y : 0.5f;
  const std::optional<Hit> ground = Physics::CastRay({feet + Vector3::Up * lift, -Vector3::Up}, lift + Reach);
  return (ground ? ground->collider->GetOwner().tag : a10001::GetString(215)) == "Water";
}
}  // namespace

void ACTFootStep::OnFootEvent() {
  const auto& data = actor.actorData;
  if (!canUse || !data) return;
  const ACTFootSoundType ground = StandsInWater(actor) ? ACTFootSoundType::Water : ACTFootSoundType::Default;
  const auto row = static_cast<size_t>(ground);
  if (row < data->FootFxList.size()) PlaySfx(data->FootFxList[row]);
  if (actor.isUseFootSound) actor.soundController->PlayFootSound(ground);
}

void ACTFootStep::PlaySfx(int fxID) {
  if (fxID > 0 && actor.IsUseFootSmoke) ACTVisualFXManager::GetInstance().PlayACTVisualFX(fxID, actor);
}
