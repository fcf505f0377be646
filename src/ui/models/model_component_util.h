#pragma once

#include "platform/scene/scene_object.h"

// Makes a model that hangs in a panel a part of the interface.
struct ModelComponentUtil {
  using SceneObject = platform::SceneObject;

  // To be called whenever the model has got new parts: all of it goes to the layer "UI", its particles keep
  // in step with its size, and all that is drawn there gets new places in the order.
  static void ChangeUIModelParam(SceneObject& go);

  // These two are steps of that. Inactive objects are included.
  static void ChangeGameObjectLayer(SceneObject& parent);
  static void AddParticleScale(SceneObject& parent);
};
