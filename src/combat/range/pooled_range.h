#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "platform/scene/scene_object.h"

// A mark on the ground that one sees for a while. In between it waits below an object that outlives the
// scenes, and who needs one of its kind gets the one that has waited longest.
//
// A kind names its template, `Path()`, and the object where it waits, `Home`.
class PooledRange : public platform::Component {
 public:
  // Calls `show` at once with an idle one, or later with a new one. It never does without a template.
  template <class Kind> static void Take(const std::function<void(Kind&)>& show) {
    if (const platform::Ref<Kind> idle = FindHome(Kind::Home).template GetInChildren<Kind>(true)) {
      idle->GetOwner().SetParent(nullptr, platform::Keep::World);
      return show(*idle);
    }
    Load(Kind::Path(), [show](platform::SceneObject& object) { show(*object.Add<Kind>()); });
  }

  void Play() { GetOwner().SetActive(true); }
  // Hides the mark until somebody needs it. Whoever has it must forget it.
  void Stop();

 protected:
  explicit PooledRange(std::string_view home) : home(home) {}

 private:
  static platform::SceneObject& FindHome(std::string_view name);
  static void Load(const std::string& path, std::function<void(platform::SceneObject&)> take);

  const std::string_view home;
};
