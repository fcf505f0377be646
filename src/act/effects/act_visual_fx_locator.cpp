#include "act/effects/act_visual_fx_locator.h"

#include <fmt/format.h>

#include <algorithm>

#include "act/actor/act_actor.h"
#include "act/system/act_extensions.h"
#include "act/system/act_layer_utils.h"
#include "act/system/act_logger.h"
#include "act/system/act_math_utils.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/core/debug_lines.h"
#include "platform/physics/box_collider.h"
#include "platform/physics/physics.h"

using namespace platform;
using Location = ACTVFXLocationType;
using Data = ACTVisualFxLocatorData;

namespace {
struct LocatorNames : foundation::Names<LocatorNames> {
  const std::string LocationBox = Text(251);
};

struct BlowBox {
  Ref<BoxCollider> collider;
};

enum class Anchor { None, Actor, Bone };

// Where each type of location puts an effect. Under a parent the offset is the whole place. In the world the
// offset is added to the place, in the axes of the effect's look.
struct Rule {
  Location type;
  Anchor parent = Anchor::None;  // of the object
  Anchor place = Anchor::None;   // gives the place; a bone also gives the rotation
  bool looksForward = false;     // the effect looks as the character does
  bool turnsForward = false;     // the angles also turn that look
  bool follows = false;          // the effect follows `place`, without turning
};

constexpr Rule Rules[] = {
    {.type = Location::SELF_LOCAL, .parent = Anchor::Actor},
    {.type = Location::SELF_SLOT, .parent = Anchor::Bone},
    {.type = Location::SELF_LOCAL_SLOT, .parent = Anchor::Actor, .place = Anchor::Bone},
    {.type = Location::SELF_WORLD, .place = Anchor::Actor, .looksForward = true, .turnsForward = true},
    {.type = Location::SLOT_WORLD, .place = Anchor::Bone, .looksForward = true},
    {.type = Location::SELF_LOCAL_ONLY_POS, .place = Anchor::Actor, .looksForward = true, .follows = true},
    {.type = Location::SELF_LOCAL_ONLY_POS_WORLD_FACE, .place = Anchor::Actor, .follows = true},
    {.type = Location::SELF_SLOT_ONLY_POS, .place = Anchor::Bone, .looksForward = true, .follows = true},
};

// Gives where the character looks, turned by the angles in its own space. The length has no meaning.
Vector3 TurnedForward(const ACTActor& actor, const std::optional<Vector3>& angles) {
  if (!angles || *angles == Vector3::Zero) return actor.GetForward();
  return actor.GetBody().GetLocalToWorld().TransformDirection(Quaternion::FromEuler(*angles) *
                                                              Vector3::Forward);
}

void AddOffsetInWorld(ACTVisualFx& effect, const Data& data) {
  if (!data.offset) return;
  const Vector3 offset = ACTVisualFxLocator::RandomOffsets(*data.offset, data.randomOffset);
  effect.SetLocalPosition(effect.GetLocalPosition() + Quaternion::Look(effect.GetForward()) * offset);
}

void AddAngles(ACTVisualFx& effect, const Data& data) {
  if (!data.rotate || *data.rotate == Vector3::Zero) return;
  effect.SetLocalRotation(Quaternion::FromEuler(ToEuler(effect.GetLocalRotation()) + *data.rotate));
}

void PlaceByRule(ACTVisualFx& effect, const Data& data, const Rule& rule) {
  const ACTActor& actor = *data.actor;
  const auto find = [&](Anchor anchor) -> Ref<Transform> {
    if (anchor == Anchor::None) return nullptr;
    return anchor == Anchor::Actor ? actor.GetBody() : ACTVisualFxLocator::FindBone(actor, data.slotName);
  };
  const Ref<Transform> place = find(rule.place);
  const bool isInWorld = rule.parent == Anchor::None;
  if (isInWorld && !place)
    return ACTLogger::Error(
        fmt::format("slotName:{} not exist in {}", data.slotName, actor.GetOwner().GetName()));

  effect.SetParent(find(rule.parent));
  if (place) effect.SetLocalPosition(isInWorld ? place->GetPosition() : place->GetLocalPosition());
  if (place && rule.place == Anchor::Bone)
    effect.SetLocalRotation(isInWorld ? place->GetRotation() : place->GetLocalRotation());
  if (rule.looksForward) effect.SetForward(actor.GetForward());
  if (rule.follows) effect.Follow(place);

  if (isInWorld) {
    AddOffsetInWorld(effect, data);
  } else if (data.offset) {
    effect.SetLocalPosition(ACTVisualFxLocator::RandomOffsets(*data.offset, data.randomOffset));
  }
  if (rule.turnsForward) effect.SetForward(TurnedForward(actor, data.rotate));
  AddAngles(effect, data);
}

void PlaceInWorld(ACTVisualFx& effect, const Data& data) {
  if (data.location != Vector3::Zero) {
    effect.SetLocalPosition(data.location);
    if (data.actor) effect.SetForward(data.actor->GetForward());
  }
  AddOffsetInWorld(effect, data);
  AddAngles(effect, data);
}

// The collider that stands for the body of a character while a ray looks for the place of a blow. At all
// other times it is disabled.
BoxCollider& GetLocationBox() {
  Ref<BoxCollider>& box = Singleton<BlowBox>().collider;
  if (box) return *box;
  const Ref<SceneObject> object = SceneObject::Create(LocatorNames::Instance().LocationBox);
  object->Persist();
  object->SetLayer(ACTLayerUtils::Instance().Trigger);
  box = object->Add<BoxCollider>();
  box->SetTrigger(true);
  return *box;
}

// Gives where the way from the attacker meets the box around the slot, or nothing if it misses.
std::optional<Vector3> FindBlow(const Data& data, const Transform& slot, Vector3 size) {
  constexpr float Reach = 30;  // metres
  const Transform& attacker = data.locationActor->GetBody();
  const Vector3 start = attacker.GetPosition();
  const Vector3 origin =
      data.offset ? attacker.PointToWorld(ACTVisualFxLocator::RandomOffsets(*data.offset, data.randomOffset))
                  : start;
  const bool isAbove = origin.x == start.x && origin.z == start.z;
  const Vector3 way = isAbove ? attacker.GetForward() : ProjectOnPlane(origin - start, attacker.GetUp());

  BoxCollider& box = GetLocationBox();
  box.SetSize(size);
  box.GetTransform().SetPosition(slot.GetPosition());
  box.GetTransform().SetForward(slot.GetForward());
  box.SetEnabled(true);
  const std::optional<Hit> hit =
      Physics::CastRay({origin, Unit(way)}, Reach, Layers::Bit(ACTLayerUtils::Instance().Trigger));
  box.SetEnabled(false);

  if (EnginePropUtils::Instance().IsEditor) {
    constexpr Color Blue{0, 0, 1};
    DrawDebugLine(origin, origin + Unit(way) * Reach, Blue, 1);
  }
  return hit ? std::optional(hit->point) : std::nullopt;
}

void PlaceOnBlow(ACTVisualFx& effect, const Data& data) {
  if (!data.locationActor) return;
  const ACTActor& struck = *data.actor;
  Ref<Transform> slot;
  Vector3 size;
  if (struck.actorData && !struck.actorData->BeHitBoxList.empty()) {
    const ACTBeHitBox& box = struck.actorData->BeHitBoxList.front();
    slot = ACTVisualFxLocator::FindBone(struck, box.Slot);
    size = ToVector3(box.BoxSizeReal) * struck.GetBody().GetLocalScale().x;
  }
  if (!slot) slot = struck.GetBody();
  const std::optional<Vector3> blow = size == Vector3::Zero ? std::nullopt : FindBlow(data, *slot, size);
  effect.SetLocalPosition(blow.value_or(slot->GetPosition()));
  effect.SetForward(TurnedForward(*data.locationActor, data.rotate));
}
}  // namespace

void ACTVisualFxLocator::InitVisualFXLocation(ACTVisualFx& effect, const Data& data) {
  const Rule* rule = std::ranges::find(Rules, data.locationType, &Rule::type);
  if (rule != std::end(Rules)) {
    PlaceByRule(effect, data, *rule);
  } else if (data.locationType == Location::CUSTOM_WORLD) {
    PlaceInWorld(effect, data);
  } else if (data.locationType == Location::BEHIT_WORLD) {
    PlaceOnBlow(effect, data);
  }
  if (data.actor && !data.skinSlotName.empty()) effect.SetSkinSlot(FindBone(*data.actor, data.skinSlotName));
}

Ref<Transform> ACTVisualFxLocator::FindBone(const ACTActor& actor, std::string_view name) {
  return actor.boneController ? actor.boneController->GetBoneByName(name) : nullptr;
}

Vector3 ACTVisualFxLocator::RandomOffsets(Vector3 src, const std::optional<Vector3>& spread) {
  if (!spread) return src;
  const auto stray = [](float at, float most) { return at + ACTMathUtils::Random(-most, most); };
  return {stray(src.x, spread->x), stray(src.y, spread->y), stray(src.z, spread->z)};
}
