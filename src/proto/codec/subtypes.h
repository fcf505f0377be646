#pragma once

#include <type_traits>

#include "proto/actdata/material_events.h"
#include "proto/actdata/sound_events.h"
#include "proto/actdata/timeline_events.h"
#include "proto/actdata/visual_fx_events.h"
#include "proto/actdata/weapon_event.h"

// An event travels as an `ACTEventBase`. What its class adds is a field of that message, under the class's
// tag. An event class without a tag travels on its own, and leaves the fields of its base behind.
namespace proto {
template <int Tag, class Event> struct Subtype {
  static constexpr int tag = Tag;
  using Type = Event;
};

template <class... Rows> struct SubtypeTable {
  // Calls `visit` with each row, until it gives true.
  template <class Visit> static constexpr bool Any([[maybe_unused]] Visit&& visit) {
    return (visit(Rows()) || ...);
  }

  // Calls `visit` with the tag of the row that the event belongs to, and the event as that class. False if
  // there is no such row.
  template <class Visit> static bool VisitClassOf(const ACTEventBase& event, Visit&& visit) {
    return Any([&]<class Row>(Row) {
      const auto* subtype = dynamic_cast<const typename Row::Type*>(&event);
      if (subtype) visit(Row::tag, *subtype);
      return subtype != nullptr;
    });
  }
};

template <class Base> struct SubtypesOf : SubtypeTable<> {};

// clang-format off
template <> struct SubtypesOf<ACTEventBase> : SubtypeTable<
    Subtype<102, ACTEventAnimationFX>,
    Subtype<103, ACTEventBeHitSetting>,
    Subtype<104, ACTEventBeHitSoundFX>,
    Subtype<106, ACTEventSoundFX>,
    Subtype<107, ACTEventStateChange>,
    Subtype<108, ACTEventTargetDetector>,
    Subtype<109, ACTEventVisualFX>,
    Subtype<110, ACTEventWeaponState>,
    Subtype<111, ACTEventTracerVisualFX>,
    Subtype<112, ACTEventBulletVisualFX>,
    Subtype<113, ACTEventLaserVisualFX>,
    Subtype<114, ACTEventChangeMaterial>,
    Subtype<115, ACTEventGhostShadow>> {};

template <> struct SubtypesOf<ACTEventVisualFX> : SubtypeTable<
    Subtype<201, ACTEventBeHitVisualFX>,
    Subtype<202, ACTEventTriggerVisualFX>> {};

template <> struct SubtypesOf<ACTEventChangeMaterial> : SubtypeTable<
    Subtype<301, ACTEventBeHitChangeMaterial>> {};
// clang-format on

using EventsWithoutTag = SubtypeTable<Subtype<0, ACTEventCameraAnimation>, Subtype<0, ACTEventPostEffectFX>,
                                      Subtype<0, ACTEventFaceAnimationFX>>;

template <class T>
concept Event = std::derived_from<T, ACTEventBase>;

template <class T>
concept HasTag = SubtypesOf<typename T::Parent>::Any([]<class Row>(Row) {
  return std::is_same_v<typename Row::Type, T>;
});

// The class whose message stands for a `T` on the wire.
template <class T> using TravelsAs = std::conditional_t<HasTag<T>, ACTEventBase, T>;
}  // namespace proto
