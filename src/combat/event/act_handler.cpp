#include "combat/event/act_handler.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/skill/hit_visual_event.h"
#include "act/skill/state_change.h"
#include "combat/data/combat_system_tools.h"
#include "config/lookups/units.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/text_utils.h"
#include "proto/codec/fields.h"
#include "world/entity/entity_creature.h"
#include "world/player/player_setting_manager.h"

using namespace platform;

namespace {
using enum SkillEventData::Extend;

ACTVisualFXManager& Effects() { return ACTVisualFXManager::GetInstance(); }

// Null if the action data lack the event, which they log. In the editor the log also tells who wanted it.
std::shared_ptr<const ACTEventBase> FindEvent(int32_t mainID, int32_t eventIdx) {
  std::shared_ptr<const ACTEventBase> event = ACTRunTimeData::GetEventBySkillIDAndEventIdx(mainID, eventIdx);
  if (!event && EnginePropUtils::Instance().IsEditor)
    LoggerHelper::Error("@策划 找不到对应的技能事件，ACTHandler OnEvent Error:{0}:{1}", mainID, eventIdx);
  return event;
}

// With the duration that the entry names, on a copy: others share the event.
template <class Event>
std::shared_ptr<const Event> Timed(std::shared_ptr<const Event> event, const SkillEventData& entry) {
  if (entry.duration <= 0) return event;
  const std::shared_ptr<Event> copy = event->Clone()->template As<Event>();
  copy->Duration = static_cast<float>(entry.duration) / config::MsPerSecond;
  return copy;
}

// A copy that plays at a place of the world.
std::shared_ptr<ACTEventVisualFX> Placed(const ACTEventVisualFX& event) {
  std::shared_ptr<ACTEventVisualFX> copy = event.Clone()->As<ACTEventVisualFX>();
  copy->LocationType = ACTVFXLocationType::CUSTOM_WORLD;
  return copy;
}

// Where a bullet flies for a place on the map: the height of its goal is counted from the caster's.
Vector3 GetAim(const ACTEventBulletVisualFX& bullet, const ACTActor& actor, Vector3 place) {
  return {place.x, actor.GetPosition().y + bullet.TargetPositionReal.y, place.z};
}

bool IsHiddenPlayer(const ACTActor& actor) {
  if (!PlayerSettingManager::GetInstance().hidePlayer) return false;
  const IACTActorOwner* owner = actor.GetActorOwner();
  return owner && owner->IsPlayer();
}
}  // namespace

void ACTHandler::SetOwner(const EntityCreature& creature) {
  priority = creature.visualFXPriority;
  qualitySettingValue = EntityCreature::qualitySettingValue;
}

// ---- Events whose time has come ----

struct ACTHandler::DueEvent {
  ACTHandler& handler;
  ACTActor& actor;
  const SkillEventData& entry;

  void Take(const Kept<ACTEventAnimationFX>& event) const {
    if (handler.movesDead || actor.animationController->TakesActions())
      actor.animationController->PlayAnimationFX(*event);
  }

  void Take(const Kept<ACTEventVisualFX>& event) const {
    const Kept<ACTEventVisualFX> timed = Timed(event, entry);
    Moment* const moment = FindMoment();
    if (!moment && entry.extend != AtActiveOrigin) return Play(*timed, {});
    const std::shared_ptr<ACTEventVisualFX> placed = Placed(*timed);
    placed->LocationReal = {0, event->LocationReal.y, 0};
    if (!moment) return Play(*placed, handler.actionActiveOrigin);
    moment->visualFX = placed;
  }

  void Take(const Kept<ACTEventSoundFX>& event) const {
    if (entry.extend != AtJudge) return actor.soundController->PlayHitSoundFX(*event);
    handler.memory.judgeSound = event;
  }

  void Take(const Kept<ACTEventStateChange>& event) const { ChangeState(actor, *event); }

  void Take(const Kept<ACTEventWeaponState>& event) const {
    actor.weaponController->SetWeaponTrailEmit(*event);
  }

  void Take(const Kept<ACTEventBulletVisualFX>& event) const {
    if (Moment* const moment = FindMoment()) {
      moment->bullet = event;
    } else if (entry.extend == AtActiveOrigin) {
      const Vector3 origin = handler.actionActiveOrigin;
      const bool isExact = event->targetLocation == ACTCalcTargetLocation::Custom;
      handler.Fire(*event, actor, isExact ? origin : GetAim(*event, actor, origin), VisualFXPriority::H);
    }
  }

  void Take(const Kept<ACTEventLaserVisualFX>& event) const {
    const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(handler.mainTargetID);
    if (!target || !target->actor) return;
    Note(Effects().PlayACTLaser(*Timed(event, entry), actor, target->actor, {}, handler.qualitySettingValue,
                                VisualFXPriority::H));
  }

  void Take(const Kept<ACTEventTriggerVisualFX>& event) const {
    actor.fxController->SetTriggerVisualFX(event);
  }

  void Take(const Kept<ACTEventChangeMaterial>& event) const {
    actor.materialAnimationController->PlayMaterialAnimation(*event);
  }

  void Take(const Kept<ACTEventGhostShadow>& event) const {
    if (PlayerSettingManager::GetInstance().curQualityLevel != 0) actor.equipController->GhostShadow(*event);
  }

  void Take(const Kept<ACTEventTracerVisualFX>& event) const { handler.memory.tracer = event; }
  void Take(const Kept<ACTEventBeHitSetting>& event) const { handler.memory.hit.setting = event; }
  void Take(const Kept<ACTEventBeHitVisualFX>& event) const { handler.memory.hit.visualFX = event; }
  void Take(const Kept<ACTEventBeHitChangeMaterial>& event) const { handler.memory.hit.material = event; }
  void Take(const Kept<ACTEventBeHitSoundFX>& event) const { handler.memory.hit.sound = event; }

  // False for an event that a file has filed under another kind than its own.
  template <class Event> static bool TakeAs(const DueEvent& due, const ACTEventBase& event) {
    const Kept<Event> whole = event.As<Event>();
    if (whole) due.Take(whole);
    return whole != nullptr;
  }

  struct Kind {
    EventType type;
    bool (*take)(const DueEvent& due, const ACTEventBase& event);
    bool hidesWithPlayer = false;
  };
  static const Kind Kinds[];

 private:
  // The moment for which the event waits, or null.
  Moment* FindMoment() const {
    switch (entry.extend) {
      case AtJudge: return &handler.memory.judge;
      case AtFixTime: return &handler.memory.fixTime;
      default: return nullptr;
    }
  }

  void Play(const ACTEventVisualFX& event, Vector3 place) const {
    Note(Effects().PlayACTEventVisualFX(event, actor, place, handler.qualitySettingValue, handler.priority));
  }
  void Note(uint32_t guid) const {
    if (guid != 0) handler.visualFXs.push_back(guid);
  }
};

constexpr bool HidesWithPlayer = true;

// Skills may have events of other kinds. Nothing comes of those here.
constexpr ACTHandler::DueEvent::Kind ACTHandler::DueEvent::Kinds[] = {
    {EventType::AnimationFX, TakeAs<ACTEventAnimationFX>},
    {EventType::VisualFX, TakeAs<ACTEventVisualFX>, HidesWithPlayer},
    {EventType::SoundFX, TakeAs<ACTEventSoundFX>},
    {EventType::BeHitVisualFX, TakeAs<ACTEventBeHitVisualFX>, HidesWithPlayer},
    {EventType::StateChange, TakeAs<ACTEventStateChange>},
    {EventType::BeHitSetting, TakeAs<ACTEventBeHitSetting>},
    {EventType::BeHitSoundFX, TakeAs<ACTEventBeHitSoundFX>},
    {EventType::WeaponState, TakeAs<ACTEventWeaponState>, HidesWithPlayer},
    {EventType::TracerVisualFX, TakeAs<ACTEventTracerVisualFX>, HidesWithPlayer},
    {EventType::BulletVisualFX, TakeAs<ACTEventBulletVisualFX>, HidesWithPlayer},
    {EventType::LaserVisualFX, TakeAs<ACTEventLaserVisualFX>, HidesWithPlayer},
    {EventType::TriggerVisualFX, TakeAs<ACTEventTriggerVisualFX>, HidesWithPlayer},
    {EventType::ChangeMaterial, TakeAs<ACTEventChangeMaterial>},
    {EventType::GhostShadow, TakeAs<ACTEventGhostShadow>, HidesWithPlayer},
    {EventType::BeHitChangeMaterial, TakeAs<ACTEventBeHitChangeMaterial>, HidesWithPlayer},
};

void ACTHandler::OnEvent(const Ref<ACTActor>& actor, const SkillEventData& eventData) {
  if (!actor) return;
  const std::shared_ptr<const ACTEventBase> event = FindEvent(eventData.mainID, eventData.eventIdx);
  if (!event) return;
  const auto kind = std::ranges::find(DueEvent::Kinds, event->EventFXType, &DueEvent::Kind::type);
  const bool isKnown = kind != std::end(DueEvent::Kinds);
  if (isKnown && kind->hidesWithPlayer && IsHiddenPlayer(*actor)) return;
  if (!isKnown || !kind->take({*this, *actor, eventData}, *event))
    LoggerHelper::Error("_eventTypeFuncMap Key error :{0}", proto::FindMember(event->EventFXType)->name);
}

// ---- Moments of the action ----

void ACTHandler::OnFixTime(const Ref<ACTActor>& actor) const {
  Play(memory.fixTime, actor, actionActiveOrigin);
}

void ACTHandler::OnJudge(const Ref<ACTActor>& actor) {
  Play(memory.judge, actor, actionJudgeOrigin);
  const Kept<ACTEventSoundFX> sound = actor ? std::exchange(memory.judgeSound, nullptr) : nullptr;
  if (sound) actor->soundController->PlayHitSoundFX(*sound);
}

// Without a place on the map all plays where the caster is.
void ACTHandler::Play(const Moment& moment, const Ref<ACTActor>& actor, Vector3 place) const {
  if (!actor) return;
  const bool isPlace = place.x != 0 || place.z != 0;
  const Vector3 here = actor->GetPosition();
  if (moment.visualFX)
    Effects().PlayACTEventVisualFX(*moment.visualFX, actor, isPlace ? place : here, qualitySettingValue,
                                   priority);
  if (moment.bullet)
    Fire(*moment.bullet, *actor, isPlace ? GetAim(*moment.bullet, *actor, place) : here, VisualFXPriority::L);
}

// By the time the bullet lands, this handler may serve another skill.
void ACTHandler::Fire(const ACTEventBulletVisualFX& bullet, ACTActor& actor, Vector3 target,
                      VisualFXPriority landingPriority) const {
  Action<Vector3> land;
  if (const Kept<ACTEventVisualFX> effect = FindHitVisualEvent<ACTEventVisualFX>(bullet)) {
    const auto play = [effect = Placed(*effect), shooter = Ref(actor), quality = qualitySettingValue,
                       landingPriority](Vector3 place) {
      Effects().PlayACTEventVisualFX(*effect, shooter, place, quality, landingPriority);
    };
    land = Action<Vector3>::Of(Ref<const Object>(actor), play);
  }
  Effects().PlayACTBullet(bullet, actor, target, land, qualitySettingValue, VisualFXPriority::H);
}

// ---- Its hits ----

void ACTHandler::OnTargetBeHit(const Ref<ACTActor>& caster, const Ref<EntityCreature>& target,
                               const Action<>& callback) const {
  if (!target || !target->actor) return;
  const IACTActorOwner* attacker = caster ? caster->GetActorOwner() : nullptr;
  const Blow blow{.casterID = attacker ? attacker->GetActorOwnerID() : 0,
                  .targetID = target->id,
                  .callback = callback,
                  .events = memory.hit,
                  .qualitySettingValue = qualitySettingValue};
  const bool isFlying = memory.tracer && caster &&
                        Effects().PlayACTTracer(*memory.tracer, caster, target->actor,
                                                Action<>::Unowned([blow] { blow.Land(); }),
                                                qualitySettingValue, VisualFXPriority::H) != 0;
  if (!isFlying) blow.Land();
}

// ---- Its end ----

void ACTHandler::ResetDefaultState(const Ref<ACTActor>& actor) {
  if (!actor) return;
  ChangeState(*actor, {});
  ResetWeaponsState(actor);
}

void ACTHandler::ResetWeaponsState(const Ref<ACTActor>& actor) {
  if (actor) actor->weaponController->ClearAllWeaponTrailEmit();
}

void ACTHandler::BreakAllVisualFX() {
  for (const uint32_t guid : visualFXs) Effects().StopVisualFX(guid);
  visualFXs.clear();
}

void ACTHandler::Clear() {
  memory = {};
  actionActiveOrigin = actionJudgeOrigin = {};
  visualFXs.clear();
}
