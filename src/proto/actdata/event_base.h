#pragma once

#include <memory>

#include "proto/codec/record.h"

// clang-format off
PROTO_ENUM(EventType,
           AnimationFX = 0,
           VisualFX = 1,
           SoundFX = 2,
           BeHitVisualFX = 3,
           StateChange = 4,
           BeHitSetting = 5,
           BeHitSoundFX = 6,
           TargetDetector = 7,
           WeaponState = 8,
           TracerVisualFX = 9,
           BulletVisualFX = 10,
           LaserVisualFX = 11,
           PostEffectFX = 12,
           TriggerVisualFX = 13,
           ChangeMaterial = 14,
           CameraAnimation = 15,
           FaceAnimationFX = 16,
           GhostShadow = 17,
           BeHitChangeMaterial = 18);
// clang-format on

// Something that happens on the timeline of a skill. Times of all events are in seconds.
struct ACTEventBase : std::enable_shared_from_this<ACTEventBase> {
  PROTO_RECORD(ACTEventBase);
  PROTO_FIELD(1, bool, IsUsed, true);
  PROTO_FIELD(2, EventType, EventFXType);  // a file may name another kind than the class's: ask `As`
  PROTO_FIELD(3, float, Delay);            // from the start of the skill
  PROTO_FIELD(4, int32_t, EventIndex);     // its number within the skill

  int32_t SkillID = 0;  // stamped by the skill that holds it

  virtual ~ACTEventBase() = default;

  // A copy of the same class, with `SkillID` 0 unless it is a bullet event. That of a plain `ACTEventBase`
  // has the defaults.
  virtual std::shared_ptr<ACTEventBase> Clone() const { return std::make_shared<ACTEventBase>(); }

  // Null for an event of another class. It shares in the ownership of the event, so it may be kept.
  template <class T> std::shared_ptr<T> As() { return Share(dynamic_cast<T*>(this)); }
  template <class T> std::shared_ptr<const T> As() const { return Share(dynamic_cast<const T*>(this)); }

 protected:
  // Clears what a clone doesn't take along.
  virtual void BeginAsClone() { SkillID = 0; }

 private:
  template <class T> std::shared_ptr<T> Share(T* self) const {
    return self ? std::shared_ptr<T>(weak_from_this().lock(), self) : nullptr;
  }
};

namespace proto {
// Stands between an event class and its base, and gives it its kind and its `Clone`.
template <class Event, EventType Kind, class Base = ACTEventBase> struct EventOfKind : Base {
  using Parent = Base;

  EventOfKind() { this->EventFXType = Kind; }

  std::shared_ptr<ACTEventBase> Clone() const override {
    const std::shared_ptr<EventOfKind> clone = std::make_shared<Event>(static_cast<const Event&>(*this));
    clone->BeginAsClone();
    return clone;
  }
};
}  // namespace proto
