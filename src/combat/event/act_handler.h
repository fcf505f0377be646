#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "act/effects/act_visual_fx.h"
#include "combat/data/skill_event_data.h"
#include "combat/event/blow.h"

class EntityCreature;
struct ACTEventBulletVisualFX;
struct ACTEventSoundFX;
struct ACTEventTracerVisualFX;
struct ACTEventVisualFX;

// Plays the events of skills on a character. Each skill, action and buff that runs has a handler of its own.
//
// Most events play at once. Others wait for a moment of the action, or tell what its hits show. Without a
// model nothing happens.
class ACTHandler {
 public:
  using Vector3 = platform::Vector3;
  template <class T> using Ref = platform::Ref<T>;

  // From now on effects play with the priority and the quality of that creature's.
  void SetOwner(const EntityCreature& creature);

  Vector3 actionActiveOrigin;  // from where the action sets out
  Vector3 actionJudgeOrigin;   // where it strikes
  uint32_t mainTargetID = 0;
  VisualFXPriority priority = VisualFXPriority::L;
  int32_t qualitySettingValue = 0;  // added to the player's
  bool movesDead = false;           // else a body keeps lying, as after a death in the midst of a cast

  // Plays an event whose time has come, or keeps it for its moment.
  void OnEvent(const Ref<ACTActor>& actor, const SkillEventData& eventData);
  // Play what has waited for that moment of the action, which may come again.
  void OnFixTime(const Ref<ACTActor>& actor) const;
  void OnJudge(const Ref<ACTActor>& actor);
  // Sends a blow to the target. When it lands, `callback` runs, and then one sees and hears the blow. That is
  // at once, or when a tracer gets there, and never if the target is gone by then. The callback may end
  // anybody, also whoever owns this handler.
  void OnTargetBeHit(const Ref<ACTActor>& caster, const Ref<EntityCreature>& target,
                     const platform::Action<>& callback) const;

  // Makes the character look as outside any skill.
  static void ResetDefaultState(const Ref<ACTActor>& actor);
  static void ResetWeaponsState(const Ref<ACTActor>& actor);  // ends their trails
  void BreakAllVisualFX();
  // Forgets all that it keeps. What plays goes on.
  void Clear();

 private:
  template <class Event> using Kept = std::shared_ptr<const Event>;
  struct DueEvent;

  // What waits for a moment of the action.
  struct Moment {
    Kept<ACTEventVisualFX> visualFX;
    Kept<ACTEventBulletVisualFX> bullet;
  };
  struct Memory {
    Moment fixTime, judge;
    Kept<ACTEventSoundFX> judgeSound;     // it plays only once
    Kept<ACTEventTracerVisualFX> tracer;  // brings the hits to their targets
    Blow::Events hit;
  };

  void Play(const Moment& moment, const Ref<ACTActor>& actor, Vector3 place) const;
  void Fire(const ACTEventBulletVisualFX& bullet, ACTActor& actor, Vector3 target,
            VisualFXPriority landingPriority) const;

  Memory memory;
  std::vector<uint32_t> visualFXs;  // for `BreakAllVisualFX`
};
