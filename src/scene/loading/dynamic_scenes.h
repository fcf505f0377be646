#pragma once

#include "platform/core/delegate.h"
#include "platform/core/not_built.h"
#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"

// The scenes whose floor fades.
class DynamicScenes {
 public:
  static DynamicScenes& Instance() { return platform::Singleton<DynamicScenes>(); }

  void GetFadeFloorMat() { throw platform::NotBuilt("DynamicScenes.GetFadeFloorMat"); }

  bool UseFadeFloor = false;
  platform::Action<platform::Ref<platform::SceneObject>> AddTweenColorScript;
};
