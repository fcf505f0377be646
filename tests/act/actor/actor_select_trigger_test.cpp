/*
 * Touches a trigger at set intervals and checks that it reports its id for each touch, and once
 * more through a second event when two touches follow closely.
 */
#include "act/actor/actor_select_trigger.h"

#include "act/act_test.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"

namespace act {
namespace {
using namespace platform;

class TouchedActors : public ActTest {
 protected:
  TouchedActors() {
    const auto note = [this](std::string_view name) {
      return Action<uint32_t>::Unowned(
          [this, name](uint32_t id) { heard.push_back(fmt::format("{} {}", name, id)); });
    };
    EventDispatcher::AddEventListener(TouchEvents::Instance().ON_TOUCH_ENTITY, note("touched"));
    EventDispatcher::AddEventListener(TouchEvents::Instance().ON_DOUBLE_TOUCH_ENTITY, note("twice"));
  }

  std::vector<std::string> heard;
};

TEST_F(TouchedActors, TellOfEachTouchAndOfTwoInQuickSuccession) {
  const Ref<ActorSelectTrigger> trigger = SceneObject::Create("wolf")->Add<ActorSelectTrigger>();
  trigger->id = 7;
  trigger->GetTransform().SetPosition({1, 2, 3});
  EXPECT_EQ(trigger->GetActorPosition(), Vector3(1, 2, 3));
  // Seconds since the touch before.
  const std::pair<double, std::vector<std::string>> touches[] = {
      {10, {"touched 7"}},  {0.3, {"touched 7", "twice 7"}}, {0.2, {"touched 7"}},
      {0.5, {"touched 7"}}, {0.3, {"touched 7", "twice 7"}},
  };
  for (const auto& [pause, expected] : touches) {
    Step(pause);
    trigger->OnMouseButtonUp();
    EXPECT_EQ(std::exchange(heard, {}), expected);
  }
}
}  // namespace
}  // namespace act
