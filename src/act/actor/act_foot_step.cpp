#include "act/actor/act_foot_step.h"

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "foundation/text/a10001.h"
#include "platform/physics/physics.h"

using namespace platform;

namespace {
// Tags of the ground.
struct GroundTags : foundation::Names<GroundTags> {
  const std::string Terrain = Text(215);
  const std::string Water = "Water";
};

// The ray begins at the head, since the feet may be below the surface of the water. It doesn't hit the
// character's own capsule, because it begins inside.
bool StandsInWater(const ACTActor& actor) {
  constexpr float Reach = 50, HeadAboveMiddle = 0.4f;  // metres; a share of its height
  const Ref<CharacterCapsule> capsule = actor.actorController->GetController();
  if (!capsule) return false;
  const Vector3 head = capsule->GetCenter() + Vector3::Up * (capsule->GetHeight() * HeadAboveMiddle);
  const std::optional<Hit> ground =
      Physics::CastRay({actor.GetBody().PointToWorld(head), -Vector3::Up}, Reach);
  const GroundTags& tags = GroundTags::Instance();
  return (ground ? ground->collider->GetOwner().tag : tags.Terrain) == tags.Water;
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
