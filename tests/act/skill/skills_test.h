#pragma once

#include <memory>

#include "act/actor/characters_test.h"
#include "act/skill/act_do_skill.h"
#include "platform/render/camera.h"

namespace act {
// A hero who plays a skill of the test's own, and a wolf 5 m before him. Both keep their places: only their
// speeds tell that they were pushed. Effect 1 shows a spark. The main camera is far behind the two.
class SkillsTest : public CharactersTest {
 protected:
  static constexpr double Tick = 0.25;

  SkillsTest();

  // Adds an event, which comes after the others of its frame.
  template <class Event> Event& Add(ACTDataSkill::EventList<Event> ACTDataSkill::*list, float delay = 0) {
    const auto event = ((*skill).*list).emplace_back(std::make_shared<Event>());
    event->EventIndex = ++lastIndex;
    event->Delay = delay;
    skill->SetDirty(true);
    return *event;
  }
  // Strikes all around the hero.
  void AddBlow(float delay = 0);

  const Ref<ACTActor> hero = MakeFighter("hero", {}), wolf = MakeFighter("wolf", {0, 0, 5});
  const Ref<platform::Camera> eye = SceneObject::Create("eye")->Add<platform::Camera>();
  std::shared_ptr<ACTDataSkill> skill;

 private:
  Ref<ACTActor> MakeFighter(std::string_view name, Vector3 position) const;

  int32_t lastIndex = 0;
};
}  // namespace act
