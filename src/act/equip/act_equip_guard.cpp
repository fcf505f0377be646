#include "act/equip/act_equip_guard.h"

#include "act/actor/act_actor.h"
#include "act/system/act_system_tools.h"
#include "platform/core/clock.h"

using namespace platform;

namespace {
constexpr ACTEquip::Kind GuardKind = {.name = "Guard", .types = {ACTEquipmentType::Guard}};
}

ACTEquipGuard::ACTEquipGuard(ACTActor& actor) : ACTEquipComponent(actor, GuardKind) {}

// Where the character stands, and turned like it.
Ref<SceneObject> ACTEquipGuard::MakeObject(size_t, const Ref<Object>& asset, std::string_view path) {
  const Ref<SceneObject> guard = Hang(asset, path, actor.GetOwner());
  if (!guard) return nullptr;
  guard->SetParent(nullptr, Keep::Local);
  guard->GetTransform().SetPosition(actor.GetBody().GetPosition());
  guard->GetTransform().SetRotation(actor.GetBody().GetRotation());
  guard->Persist();
  RefreshSortOrder(*guard);
  dis = UsualDistance;
  return guard;
}

void ACTEquipGuard::GuardGameObjectFollow() {
  const Ref<SceneObject> guard = GetObjects().empty() ? nullptr : GetObjects().front();
  if (!guard || frame <= 0 || ++frameTimer < frame) return;
  frameTimer = 0;
  Transform& place = guard->GetTransform();
  const Transform& anchor = actor.GetBody();
  const Vector3 away = place.GetPosition() - anchor.GetPosition();
  if (Length(away) < dis) return;
  place.SetPosition(anchor.GetPosition() + Unit(away) * dis);
  place.SetRotation(Lerp(place.GetRotation(), anchor.GetRotation(), 2 * Clock::Delta()));
}

// It stays in sight when its character is hidden.
void ACTEquipGuard::RefreshLayer() {
  const ACTLayerUtils& layers = ACTLayerUtils::Instance();
  for (const Ref<SceneObject>& guard : GetObjects()) {
    if (guard) ACTSystemTools::SetLayer(*guard, IsShown() ? layers.Default : layers.TransparentFX, true);
  }
}

void ACTEquipGuard::Reset() {
  frame = 1;
  ACTEquipComponent::Reset();
}
