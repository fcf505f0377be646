#include "act/skill/act_do_skill.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "act/effects/act_post_effect_fx_manager.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/skill/act_edit_camera_animation.h"
#include "act/skill/hit_reaction.h"
#include "act/skill/hit_visual_event.h"
#include "act/skill/state_change.h"
#include "act/system/act_event_listener.h"
#include "act/system/act_logger.h"
#include "act/system/act_system_tools.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/physics/physics.h"
#include "platform/render/camera.h"

using namespace platform;

namespace {
ACTVisualFXManager& Effects() { return ACTVisualFXManager::GetInstance(); }

Vector3 ToVector(const ACTVector3& v) { return {v.x, v.y, v.z}; }

// All characters in the detector's volume, in the order in which it finds their colliders.
std::vector<Ref<ACTActor>> FindTargets(const ACTActor& actor, const ACTEventTargetDetector& detector) {
  const Transform& place = actor.GetTransform();
  const ACTVector3& offset = detector.OffsetReal;
  const Vector3 origin = place.GetPosition() + place.GetRight() * offset.x + place.GetUp() * offset.y +
                         place.GetForward() * offset.z;
  const Vector3 direction = Quaternion::FromEuler(ToVector(detector.DiretionReal)) * place.GetForward();
  const LayerMask layers = Layers::Bit(ACTLayerUtils::Instance().Actor);

  std::vector<Ref<Collider>> colliders;
  if (detector.FilterType == ACTTargetDetectorType::OVERLAP_SPHERE) {
    Physics::FindInSphere(colliders, origin, detector.Radius, layers);
    ACTSystemTools::DrawCircleRange(origin, detector.Radius);
  } else if (detector.FilterType == ACTTargetDetectorType::SPHERE_CAST_ALL) {
    std::vector<Hit> hits;
    Physics::CastSphereThrough(hits, {origin, Unit(direction)}, detector.Radius, detector.Distance, layers);
    std::ranges::transform(hits, std::back_inserter(colliders), &Hit::collider);
    ACTSystemTools::DrawSphereCast(origin, direction, detector.Radius, detector.Distance);
  }
  std::vector<Ref<ACTActor>> targets;
  for (const Ref<Collider>& collider : colliders) {
    if (const Ref<ACTActor> target = collider->GetOwner().Get<ACTActor>()) targets.push_back(target);
  }
  return targets;
}

// Holds a force up, but never turns it round: nobody flies towards the blow because he is heavy.
float Resist(float force, float resistance) { return force > 0 ? std::max(force - resistance, 0.0f) : force; }

// Throws the target up and away from that place, as far as it doesn't resist.
void Throw(ACTActor& struck, Vector3 from, float raiseForce, const ACTEventBeHitSetting& setting) {
  const ACTDataActor* const record = struck.actorData.get();
  const float push = Resist(setting.PushForce, record ? record->DePushForce : 0);
  const float raise = Resist(raiseForce, record ? record->DeRaiseForce : 0);
  if (raise == 0 && push <= 0) return;
  if (raise != 0) struck.actorController->Jump(raise, setting.KeepFloatTime);
  struck.actorController->SetSlowRate(setting.SlowRate);
  struck.actorController->Move(Unit(struck.GetPosition() - from) * push);
}
}  // namespace

// ---- Its life ----

std::shared_ptr<ACTDoSkill> ACTDoSkill::Play(ACTActor& actor, const std::shared_ptr<ACTDataSkill>& data) {
  if (!data) {
    ACTLogger::Error("ACTDoSkill data == null");
    return nullptr;
  }
  if (!actor.actorState) return nullptr;
  if (const std::shared_ptr<ACTDoSkill> former = actor.action) former->End();
  const std::shared_ptr<ACTDoSkill> skill(new ACTDoSkill(actor, *data));
  actor.action = skill;
  actor.actorState->SpeedMlp = 0;
  ACTEventListener::Get(actor.GetOwner()).onUpdate.Add<&ACTDoSkill::Update>(skill.get());
  return skill;
}

ACTDoSkill::ACTDoSkill(ACTActor& actor, ACTDataSkill& data)
    : caster(actor), duration(data.Duration), linkTime(data.LinkTime) {
  for (const std::shared_ptr<ACTEventBase>& event : data.GetEvents()) events.push_back({event});
}

// The first frame only begins.
void ACTDoSkill::Update(Ref<SceneObject> /*object*/) {
  const std::shared_ptr<ACTDoSkill> self = shared_from_this();  // the character may let go of it meanwhile
  if (state == SkillState::NONE) {
    state = SkillState::PLAYING;
  } else if (state == SkillState::PLAYING) {
    Advance();
  }
  CheckChangeMaterialTrigger();
}

void ACTDoSkill::End() {
  if (std::exchange(state, SkillState::ENDED) == SkillState::ENDED) return;
  const std::shared_ptr<ACTDoSkill> self = shared_from_this();
  ACTActor* const actor = caster.Get();
  if (!actor) return;
  ACTEventListener::Get(actor->GetOwner()).onUpdate.Remove<&ACTDoSkill::Update>(this);
  if (actor->action == self) actor->action = nullptr;
  actor->weaponController->ClearAllWeaponTrailEmit();
  OnStateChange(*actor, {});
  actor->actorController->SetSlowRate(0);
  actor->actorController->Stop();
}

void ACTDoSkill::OnStateChange(ACTActor& actor, const ACTEventStateChange& change) {
  manner.AttackLockTarget = change.AttackLockTarget;
  ChangeState(actor, change);
  ACTDataState& own = *actor.actorState;
  own.SpeedMlp = change.SpeedMlp;
  own.CanTurn = change.CanTurn;
  own.CanMove = change.CanMove;
  own.IsReady = change.IsReady;
}

// ---- Its events ----

struct ACTDoSkill::DueEvent {
  ACTDoSkill& skill;
  ACTActor& actor;

  void Take(const Kept<ACTEventAnimationFX>& event) const {
    actor.animationController->PlayAnimationFX(*event);
    actor.actorController->Jump(event->UpVelocity, event->KeepFloatTime);
    actor.actorController->SetSlowRate(event->SlowRate);
    actor.actorController->Move(actor.GetForward() * event->PushForce);
  }
  void Take(const Kept<ACTEventVisualFX>& event) const { Effects().PlayACTEventVisualFX(*event, actor, {}); }
  void Take(const Kept<ACTEventSoundFX>& event) const { actor.soundController->PlayHitSoundFX(*event); }
  void Take(const Kept<ACTEventStateChange>& event) const { skill.OnStateChange(actor, *event); }
  void Take(const Kept<ACTEventTargetDetector>& event) const { skill.Detect(actor, *event); }
  void Take(const Kept<ACTEventWeaponState>& event) const {
    actor.weaponController->SetWeaponTrailEmit(*event);
  }
  void Take(const Kept<ACTEventBulletVisualFX>& event) const {
    Action<Vector3> land;
    if (const auto effect = FindHitVisualEvent<ACTEventVisualFX>(*event)) {
      land = Action<Vector3>::Unowned([effect, shooter = skill.caster](Vector3 place) {
        if (ACTActor* const caster = shooter.Get()) Effects().PlayACTEventVisualFX(*effect, *caster, place);
      });
    }
    const Vector3 target = actor.GetPosition() + Quaternion::Look(actor.GetForward()) * event->TargetPosition;
    Effects().PlayACTBullet(*event, actor, target, land);
  }
  void Take(const Kept<ACTEventPostEffectFX>& event) const {
    ACTPostEffectFXManager::PlayACTEventVisualFX(*event);
  }
  void Take(const Kept<ACTEventTriggerVisualFX>& event) const {
    actor.fxController->SetTriggerVisualFX(event);
  }
  void Take(const Kept<ACTEventChangeMaterial>& event) const {
    actor.materialAnimationController->PlayMaterialAnimation(*event);
  }
  void Take(const Kept<ACTEventCameraAnimation>& event) const {
    if (const Ref<Camera> camera = Camera::Main())
      camera->GetOwner().GetOrAdd<ACTEditCameraAnimation>()->Play(event->Perfab_Name, event->Duration, actor,
                                                                  event->Slot);
  }
  void Take(const Kept<ACTEventGhostShadow>& event) const { actor.equipController->GhostShadow(*event); }

  void Take(const Kept<ACTEventTracerVisualFX>& event) const { skill.manner.tracer = event; }
  void Take(const Kept<ACTEventLaserVisualFX>& event) const { skill.manner.laser = event; }
  void Take(const Kept<ACTEventBeHitSetting>& event) const { skill.manner.setting = event; }
  void Take(const Kept<ACTEventBeHitVisualFX>& event) const { skill.manner.visualFX = event; }
  void Take(const Kept<ACTEventBeHitSoundFX>& event) const { skill.manner.sound = event; }
  void Take(const Kept<ACTEventBeHitChangeMaterial>& event) const { skill.lateMaterials.push_back({event}); }

  // An event that a file has filed under another kind than its own does nothing.
  template <class Event> static void TakeAs(const DueEvent& due, const ACTEventBase& event) {
    if (const Kept<Event> whole = event.As<Event>()) due.Take(whole);
  }

  struct Kind {
    EventType type;
    void (*take)(const DueEvent& due, const ACTEventBase& event);
  };
  static const Kind Kinds[];
};

// Nothing comes of faces.
constexpr ACTDoSkill::DueEvent::Kind ACTDoSkill::DueEvent::Kinds[] = {
    {EventType::AnimationFX, TakeAs<ACTEventAnimationFX>},
    {EventType::VisualFX, TakeAs<ACTEventVisualFX>},
    {EventType::SoundFX, TakeAs<ACTEventSoundFX>},
    {EventType::BeHitVisualFX, TakeAs<ACTEventBeHitVisualFX>},
    {EventType::StateChange, TakeAs<ACTEventStateChange>},
    {EventType::BeHitSetting, TakeAs<ACTEventBeHitSetting>},
    {EventType::BeHitSoundFX, TakeAs<ACTEventBeHitSoundFX>},
    {EventType::TargetDetector, TakeAs<ACTEventTargetDetector>},
    {EventType::WeaponState, TakeAs<ACTEventWeaponState>},
    {EventType::TracerVisualFX, TakeAs<ACTEventTracerVisualFX>},
    {EventType::BulletVisualFX, TakeAs<ACTEventBulletVisualFX>},
    {EventType::LaserVisualFX, TakeAs<ACTEventLaserVisualFX>},
    {EventType::PostEffectFX, TakeAs<ACTEventPostEffectFX>},
    {EventType::TriggerVisualFX, TakeAs<ACTEventTriggerVisualFX>},
    {EventType::ChangeMaterial, TakeAs<ACTEventChangeMaterial>},
    {EventType::CameraAnimation, TakeAs<ACTEventCameraAnimation>},
    {EventType::GhostShadow, TakeAs<ACTEventGhostShadow>},
    {EventType::BeHitChangeMaterial, TakeAs<ACTEventBeHitChangeMaterial>},
};

// Whatever an event brings about may end the skill, or its caster.
void ACTDoSkill::Advance() {
  pastTime += EnginePropUtils::Instance().deltaTime;
  if (pastTime >= duration) return End();
  for (auto& [event, isDone] : events) {
    if (isDone || (event->IsUsed && event->Delay >= pastTime)) continue;
    isDone = true;
    const auto kind = std::ranges::find(DueEvent::Kinds, event->EventFXType, &DueEvent::Kind::type);
    ACTActor* const actor = caster.Get();
    if (state != SkillState::PLAYING || !actor) return;
    if (event->IsUsed && kind != std::end(DueEvent::Kinds)) kind->take({*this, *actor}, *event);
  }
}

// ---- Its blows ----

// Who has several colliders is struck once for each. The caster may stand in the volume himself.
void ACTDoSkill::Detect(ACTActor& actor, const ACTEventTargetDetector& detector) {
  for (const Ref<ACTActor>& target : FindTargets(actor, detector)) {
    if (target && caster.Get()) Strike(actor, *target);
  }
}

// A blow lands at once, unless a tracer brings it.
void ACTDoSkill::Strike(ACTActor& actor, ACTActor& target) {
  const CharacterLife struck(target);
  if (manner.tracer) {
    const auto land = Action<>::Unowned([self = shared_from_this(), struck] { self->Land(struck); });
    if (Effects().PlayACTTracer(*manner.tracer, actor, target, land) != 0) return;
  } else if (manner.laser) {
    Effects().PlayACTLaser(*manner.laser, actor, target, {});
  }
  Land(struck);
}

void ACTDoSkill::Land(const CharacterLife& target) {
  ACTActor *const striker = caster.Get(), *const struck = target.Get();
  if (!striker || !struck || striker == struck) return;
  if (manner.AttackLockTarget) striker->FaceTo(*struck, false);
  struck->FaceTo(*striker, false);
  if (const Kept<ACTEventBeHitSetting> setting = manner.setting) {
    const bool isOnGround = struck->actorState->GetOnGround();
    ReactToHit(*struck, striker, *setting);
    Throw(*struck, striker->GetPosition(), isOnGround ? setting->RaiseForce : setting->AirRaiseForce,
          *setting);
  }
  if (manner.visualFX)
    Effects().PlayACTEventVisualFX(*manner.visualFX, *struck, {}, 0, VisualFXPriority::H, *striker);
  for (LateMaterial& late : lateMaterials) {
    late.target = target;
    late.triggerTime = EnginePropUtils::Now() + late.event->DelayTriggerTime;
  }
  if (manner.sound) striker->soundController->PlayBeHitSoundFX(*manner.sound);
  struck->soundController->PlaySelfBeHitSound();
}

void ACTDoSkill::CheckChangeMaterialTrigger() {
  std::erase_if(lateMaterials, [now = EnginePropUtils::Now()](const LateMaterial& late) {
    ACTActor* const struck = late.target.Get();
    if (!struck || late.triggerTime > now) return false;
    struck->materialAnimationController->PlayMaterialAnimation(*late.event);
    return true;
  });
}
