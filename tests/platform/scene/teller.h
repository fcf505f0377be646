#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>

#include "platform/scene/scene.h"
#include "support/world_test.h"

namespace test {
// Tells each call that it gets as a word of the story: "a+", "a.on", "a.first", "a.frame", "a.late", "a.off",
// "a-".
class Teller : public platform::Component {
 public:
  // Runs inside the next call of that name: "+", "on", "frame" and so on.
  void Once(const std::string& call, std::function<void()> action) { actions[call] = std::move(action); }

  std::string name = "?";
  bool quiet = false;

 protected:
  void OnCreated() override { Hear("+"); }
  void OnEnabled() override { Hear("on"); }
  void OnFirstFrame() override { Hear("first"); }
  void OnFrame() override { Hear("frame"); }
  void OnLateFrame() override { Hear("late"); }
  void OnPause(bool paused) override { Hear(paused ? "pause" : "resume"); }
  void OnQuit() override { Hear("quit"); }
  void OnDisabled() override { Hear("off"); }
  void OnDestroyed() override { Hear("-"); }

 private:
  void Hear(const std::string& call);

  std::map<std::string, std::function<void()>> actions;
};

class SceneTest : public WorldTest {
 public:
  static void Tell(std::string_view word);

 protected:
  SceneTest() { TakeStory(); }

  static std::string TakeStory();
  static std::string StepAndTake();

  // A teller that knows its name before its first call: on a new object of that name, or on `object`.
  template <class T = Teller>
  static platform::Ref<T> Make(const std::string& name, platform::Ref<platform::SceneObject> parent = nullptr,
                               bool active = true) {
    const auto object = platform::SceneObject::Create(name, parent);
    object->SetActive(false);
    const platform::Ref<T> teller = AddTo<T>(*object, name);
    object->SetActive(active);
    return teller;
  }
  template <class T = Teller>
  static platform::Ref<T> AddTo(platform::SceneObject& object, const std::string& name) {
    const platform::Ref<T> teller = object.Add<T>();
    teller->name = name;
    return teller;
  }
};
}  // namespace test
