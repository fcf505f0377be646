#pragma once

#include <memory>
#include <vector>

#include "proto/actdata/event_base.h"
#include "proto/actdata/material_events.h"
#include "proto/actdata/sound_events.h"
#include "proto/actdata/timeline_events.h"
#include "proto/actdata/visual_fx_events.h"
#include "proto/actdata/weapon_event.h"
#include "proto/codec/record.h"

// How a skill looks: a timeline of events. Even reading may change it, so after loading it stays on one
// thread.
class ACTDataSkill final {
 public:
  template <class Event> using EventList = std::vector<std::shared_ptr<Event>>;  // none of them is null

  PROTO_RECORD(ACTDataSkill);
  PROTO_FIELD(1, int32_t, ID);
  PROTO_FIELD(2, int32_t, TypeID, 9999);
  PROTO_FIELD(3, float, Duration, 1);     // seconds
  PROTO_FIELD(4, float, LinkTime, 0.8f);  // seconds until the next action may link in
  PROTO_FIELD(5, int32_t, m_maxIdx, 1);   // the next free `EventIndex`, after `ResetID`
  PROTO_FIELD(11, EventList<ACTEventVisualFX>, VisualFXList);
  PROTO_FIELD(12, EventList<ACTEventAnimationFX>, AnimationFXList);
  PROTO_FIELD(13, EventList<ACTEventSoundFX>, SoundFXList);
  PROTO_FIELD(14, EventList<ACTEventBeHitVisualFX>, BeHitVisualFXList);
  PROTO_FIELD(15, EventList<ACTEventStateChange>, StateChangeList);
  PROTO_FIELD(16, EventList<ACTEventBeHitSetting>, BeHitSettingList);
  PROTO_FIELD(17, EventList<ACTEventBeHitSoundFX>, BeHitSoundFXList);
  PROTO_FIELD(18, EventList<ACTEventTargetDetector>, TargetDetectorList);
  PROTO_FIELD(19, EventList<ACTEventWeaponState>, WeaponStateList);
  PROTO_FIELD(20, EventList<ACTEventTracerVisualFX>, TracerVisualFXList);
  PROTO_FIELD(21, EventList<ACTEventBulletVisualFX>, BulletVisualFXList);
  PROTO_FIELD(22, EventList<ACTEventLaserVisualFX>, LaserVisualFXList);
  PROTO_FIELD(23, EventList<ACTEventPostEffectFX>, PostEffectFXList);
  PROTO_FIELD(24, EventList<ACTEventTriggerVisualFX>, TriggerVisualFXList);
  PROTO_FIELD(25, EventList<ACTEventChangeMaterial>, ChangeMaterialList);
  PROTO_FIELD(26, EventList<ACTEventCameraAnimation>, CameraAnimationList);
  PROTO_FIELD(27, EventList<ACTEventGhostShadow>, GhostShadowList);
  PROTO_FIELD(28, EventList<ACTEventBeHitChangeMaterial>, BeHitChangeMaterialList);

  ACTDataSkill() = default;
  ACTDataSkill(ACTDataSkill&&) = default;
  ACTDataSkill& operator=(ACTDataSkill&&) = default;
  // A copy with clones of all events.
  std::shared_ptr<ACTDataSkill> Clone() const;

  // The events of all lists by `EventIndex`, and those of one index in the order of the lists. It is always
  // the same list, and each event has the skill's `ID` as its `SkillID`.
  const EventList<ACTEventBase>& GetEvents() {
    CheckDirty();
    return events;
  }
  // The last event with that index. Null if there is none.
  std::shared_ptr<ACTEventBase> GetEventByIndex(int32_t index);
  // Raises `m_maxIdx` beyond the index of every event.
  void ResetID();

  // The operations above see a change of `ID`, of a list or of an event's index only after `SetDirty(true)`.
  void SetDirty(bool dirty) { isDirty = dirty; }
  void CheckDirty() {
    if (isDirty) Rebuild();
  }

 private:
  ACTDataSkill(const ACTDataSkill&) = default;  // shares the events

  void Rebuild();

  EventList<ACTEventBase> events;
  platform::OrderedMap<int32_t, std::shared_ptr<ACTEventBase>> eventsByIndex;
  bool isDirty = true;
};
