#include "act/equip/act_equip_guard.h"

#include "act/actor/act_actor.h"
#include "act/system/act_system_tools.h"
#include "platform/core/clock.h"

using namespace platform;

namespace {
constexpr ACTEquip::Kind GuardKind = {.name = "Guard", .types = {ACTEquipmentType::Guard}};
}

ACTEquipGuard::ACTEquipGuard(ACTActor& actor) : ACTEquipComponent(actor, GuardKind) {}

// The guard begins where the character stands, and turned like it.
Ref<SceneObject> ACTEquipGuard::MakeObject(size_t, const Ref<Object>& asset, std::string_view path) {
  const Ref<SceneObject> guard = Hang(asset, path, actor.GetOwner());
  if (!guard) return nullptr;
  guard->SetParent(nullptr, Keep::Local);
  guard->GetTransform().SetPosition(actor.GetBody().GetPosition());
  guard->GetTransform().SetRotation(actor.GetBody().GetRotation());
  guard->Persist();
  RefreshSortOrder(*guard);
  distance = UsualDistance;
  return guard;
}

void ACTEquipGuard::GuardGameObjectFollow() {
  constexpr float TurnRate = 2;  // of the way to the character's rotation, in a second
  const Ref<SceneObject> guard = GetObjects().empty() ? nullptr : GetObjects().front();
  if (!guard || followFrames <= 0 || ++frameTimer < followFrames) return;
  frameTimer = 0;
  Transform& place = guard->GetTransform();
  const Transform& anchor = actor.GetBody();
  const Vector3 away = place.GetPosition() - anchor.GetPosition();
  if (Length(away) < distance) return;
  place.SetPosition(anchor.GetPosition() + Unit(away) * distance);
  place.SetRotation(Lerp(place.GetRotation(), anchor.GetRotation(), TurnRate * Clock::Delta()));
}

// A guard stays in sight when its character is hidden.
void ACTEquipGuard::RefreshLayer() {
  const ACTLayerUtils& layers = ACTLayerUtils::Instance();
  for (const Ref<SceneObject>& guard : GetObjects()) {
    if (guard) ACTSystemTools::SetLayer(*guard, IsShown() ? layers.Default : layers.TransparentFX, true);
  }
}

void ACTEquipGuard::Reset() {
  followFrames = 1;
  ACTEquipComponent::Reset();
}
