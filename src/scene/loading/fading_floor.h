#pragma once

#include "platform/core/delegate.h"
#include "platform/core/singleton.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"
#include "platform/scene/scene_object.h"
#include "resource/pool/held.h"

// A plain floor that fades in, for devices that are to do without the ground's own look.
class FadingFloor {
 public:
  static FadingFloor& Instance() { return platform::Singleton<FadingFloor>(); }

  void GetFadeFloorMat();
  // Lays the floor on each tile of that scene's ground.
  void FadeFloor(const platform::SceneObject& prefab) const;

  // What start-up sets.
  bool UseFadeFloor = false;
  platform::Action<platform::Ref<platform::SceneObject>> AddTweenColorScript;

 private:
  platform::Ref<platform::Material> material;
  platform::Ref<platform::Mesh> mesh;
  Held held;  // the material
};
