/*
 * Checks who hears of frames and of destruction, through an object's own listener and through the
 * driver.
 */
#include "act/system/act_event_listener.h"

#include "act/act_test.h"

namespace act {
namespace {
using namespace platform;
using ActListeners = ActTest;

TEST_F(ActListeners, HearOfFramesAndTheEnd) {
  int frames = 0, ends = 0;
  const auto count = [](int& number, Ref<SceneObject> object) {
    return ACTEventListener::VoidDelegate::Listener::Unowned([&number, object](Ref<SceneObject> heard) {
      // The object must still be valid when its end is announced.
      EXPECT_TRUE(heard);
      EXPECT_EQ(heard, object);
      ++number;
    });
  };
  const Ref<SceneObject> object = SceneObject::Create("hero"), hidden = SceneObject::Create("hidden");
  hidden->SetActive(false);
  // The first object is listed twice to show that listeners add up: it gives two of the three ends
  // and both counted frames, while the hidden one hears of no frame.
  for (const Ref<SceneObject>& known : {object, object, hidden}) {
    ACTEventListener::Get(*known).onUpdate.Add(count(frames, known));
    ACTEventListener::Get(*known).onDestroy.Add(count(ends, known));
  }
  Step();
  EXPECT_EQ(frames, 2);

  Destroy(object);
  Destroy(hidden);  // was never active
  Step();
  EXPECT_EQ(frames, 2);
  EXPECT_EQ(ends, 3);
}

TEST_F(ActListeners, OfTheDriverHearOfEachFrame) {
  int frames = 0;
  // Kept in a variable because the same listener has to be handed over again to unregister it.
  const auto count = ACTEventListener::VoidDelegate::Listener::Unowned([&](Ref<SceneObject>) { ++frames; });
  Driver().RegisterUpdate(count);
  Step();
  Driver().UnregisterUpdate(count);
  Step();
  EXPECT_EQ(frames, 1);
}
}  // namespace
}  // namespace act
