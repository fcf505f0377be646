#pragma once

#include <cstdint>

#include "platform/core/object.h"

class ACTActor;
struct ACTEventAnimationFX;
struct ACTEventSoundFX;
struct ACTEventVisualFX;

// Events of skills without anybody who keeps track of them.
struct ACTSkillEventHandler {
  template <class T> using Ref = platform::Ref<T>;

  // The event's own delay, in seconds. 0 for an event that the action data lack, which is logged.
  static float GetEventDelay(int32_t mainID, int32_t eventIdx);

  // Plays the event at once. Only sounds, effects and animations do.
  static void OnEvent(const Ref<ACTActor>& actor, int32_t mainID, int32_t eventIdx);
  static void OnVisualFX(ACTActor& actor, const ACTEventVisualFX& event);
  static void OnSoundFX(ACTActor& actor, const ACTEventSoundFX& event);
  // Moves the character, too.
  static void OnAnimationFX(ACTActor& actor, const ACTEventAnimationFX& event);
};
