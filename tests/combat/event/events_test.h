#pragma once

#include <set>
#include <string>
#include <string_view>

#include "act/actor/act_actor.h"
#include "act/actor/sound_notes.h"
#include "act/effects/act_visual_fx_manager.h"
#include "combat/event/act_handler.h"
#include "proto/actdata/skill.h"
#include "world/player/players_test.h"

namespace combat {
inline size_t CountEffects() { return ACTVisualFXManager::GetInstance().CountLive(); }

// The player, a guard with a sword at (1, 2, 0), and a wolf 5 m before him. Skill 1001 of the sample has an
// event of nearly every kind.
class EventsTest : public world::PlayersTest {
 protected:
  static constexpr int32_t SkillId = 1001;
  enum Event : int32_t {
    Animation = 1,
    State = 2,
    Weapon = 3,
    Material = 4,
    Ghost = 5,
    Sound = 6,
    Visual = 7,
    BeHitSetting = 8,
    BeHitVisual = 9,
    BeHitSound = 10,
    BeHitMaterial = 11,
    Detector = 12,
    Tracer = 13,
    Bullet = 14,
    Laser = 15,
    Trigger = 16,
  };

  EventsTest();

  // What one sees and hears in the next half a second that wasn't so before, with commas between:
  // "guard acts Slash, Dust at 1 2 0, Cut".
  std::string Watch();
  // Ends all that plays, and puts the guard and the wolf back.
  void Calm();

  // The skill's events are for the test to change.
  static ACTDataSkill& Skill();
  // Plays an event on the guard.
  void Play(Event event, int32_t extend = 0, int32_t duration = 0) {
    handler.OnEvent(guard->actor,
                    {.mainID = SkillId, .eventIdx = event, .extend = extend, .duration = duration});
  }

  const Ref<EntityPlayer> guard = Enter();
  const Ref<EntityCreature> wolf = Arrive("Monster");
  ACTHandler handler;

 private:
  class Effects;

  static void LookAt(std::string_view name, const Ref<EntityCreature>& creature,
                     std::set<std::string>& facts);

  std::set<std::string> known;  // what was so in the last frame
  Effects* effects = nullptr;
  act::SoundNotes& sounds = act::SoundNotes::Install();
};
}  // namespace combat
