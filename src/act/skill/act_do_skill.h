#pragma once

#include <memory>
#include <vector>

#include "act/skill/character_life.h"
#include "proto/actdata/skill.h"

// Plays the timeline of a skill on a character, with all that its record holds, as a preview shows it. The
// game's fights don't run skills through here: there the servers or the client's rules decide who is struck.
//
// The character keeps the skill that he plays. What flies keeps it, too, and so a tracer strikes as the skill
// was when it ended. Nobody is struck for a character, or in place of one, whose model has gone to its pool.
class ACTDoSkill final : public platform::Object, public std::enable_shared_from_this<ACTDoSkill> {
 public:
  enum class SkillState { NONE, PLAYING, ENDED };

  // Begins the skill with the character's next frame, in place of the one that he plays. Null without a
  // record, which costs a log line, and for a character who was never active.
  static std::shared_ptr<ACTDoSkill> Play(ACTActor& actor, const std::shared_ptr<ACTDataSkill>& data);

  // Gives the character back to himself: his trails end, and he stands still.
  void End();

  SkillState curState() const { return state; }
  // Whether the next skill of a chain may begin.
  bool CanLink() const { return pastTime >= linkTime; }

 private:
  template <class Event> using Kept = std::shared_ptr<const Event>;
  struct DueEvent;

  struct Entry {
    std::shared_ptr<const ACTEventBase> event;
    bool isDone = false;
  };
  // How the skill strikes from now on. Events that it has not met yet are null.
  struct Manner {
    Kept<ACTEventTracerVisualFX> tracer;  // brings the blow to the target
    Kept<ACTEventLaserVisualFX> laser;
    Kept<ACTEventBeHitSetting> setting;
    Kept<ACTEventBeHitVisualFX> visualFX;
    Kept<ACTEventBeHitSoundFX> sound;
    bool AttackLockTarget = false;  // the caster turns to whom he strikes
  };
  // A change of material that comes some time after a blow.
  struct LateMaterial {
    Kept<ACTEventBeHitChangeMaterial> event;
    CharacterLife target = {};  // nobody before the blow
    double triggerTime = 0;     // real time
  };

  ACTDoSkill(ACTActor& actor, ACTDataSkill& data);

  void Update(platform::Ref<platform::SceneObject> object);
  void Advance();
  void OnStateChange(ACTActor& actor, const ACTEventStateChange& change);
  void Detect(ACTActor& actor, const ACTEventTargetDetector& detector);
  void Strike(ACTActor& actor, ACTActor& target);
  void Land(const CharacterLife& target);
  void CheckChangeMaterialTrigger();

  const CharacterLife caster;
  std::vector<Entry> events;  // as they were when the skill began, whoever edits the record meanwhile
  const float duration;       // seconds of game time, as the two below
  const float linkTime;
  float pastTime = 0;
  SkillState state = SkillState::NONE;
  Manner manner;
  std::vector<LateMaterial> lateMaterials;
};
