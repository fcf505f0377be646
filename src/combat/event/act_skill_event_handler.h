#pragma once

#include <cstdint>

#include "platform/core/object.h"

class ACTActor;
struct ACTEventAnimationFX;
struct ACTEventSoundFX;
struct ACTEventVisualFX;

// Plays single events of skills, and forgets them.
struct ACTSkillEventHandler {
  template <class T> using Ref = platform::Ref<T>;

  // The event's own delay, in seconds. 0 for an event that the action data lack, which is logged.
  static float GetEventDelay(int32_t mainID, int32_t eventIdx);

  // Plays a sound, an effect or an animation at once. All other kinds of event do nothing.
  static void OnEvent(const Ref<ACTActor>& actor, int32_t mainID, int32_t eventIdx);
  static void OnVisualFX(ACTActor& actor, const ACTEventVisualFX& event);
  static void OnSoundFX(ACTActor& actor, const ACTEventSoundFX& event);
  // Moves the character, too.
  static void OnAnimationFX(ACTActor& actor, const ACTEventAnimationFX& event);
};
