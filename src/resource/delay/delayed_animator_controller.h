#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/override_controller.h"
#include "platform/core/singleton.h"
#include "platform/data/value.h"

// A controller whose clips come when somebody plays them. Until a clip is there, the first one that came
// stands in for it.
class DelayedAnimatorController final : public platform::Object {
 public:
  struct Switches {
    bool LoadAllWhenInit = false;  // new ones load all their clips at once
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // The description must be loaded.
  explicit DelayedAnimatorController(std::string_view physicalPath);
  ~DelayedAnimatorController() override { DestroyNow(controller); }

  // Loads the clip that plays under this name, unless that was done.
  void PlayClip(std::string_view name);
  void LoadAllClips();

  // Null, after one line in the log, if the description is damaged.
  platform::Ref<platform::OverrideController> controller;

 private:
  struct Clip {
    std::string path;
    bool isRequested = false;
  };

  void Read(const platform::Map& description);
  void LoadClips(const std::vector<std::string>& names);
  void ResetClip(const std::string& name);

  platform::OrderedMap<std::string, Clip> clips;
  bool hasClip = false;  // the first has come
};
