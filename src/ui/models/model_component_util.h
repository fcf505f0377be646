#pragma once

#include "platform/scene/scene_object.h"

// Makes a model that hangs in a panel a part of the interface.
struct ModelComponentUtil {
  using SceneObject = platform::SceneObject;

  // To be called whenever the model has got new parts: they show in the panel, its particles keep in step
  // with its size, and all that is drawn there gets new places in the order.
  static void ChangeUIModelParam(SceneObject& go);

  // These two are steps of that. Inactive objects are included. All goes to the layer "UI" or, as long as the
  // panel is closed, to the one where `SetCanvasesState` has its models wait.
  static void ChangeGameObjectLayer(SceneObject& parent);
  static void AddParticleScale(SceneObject& parent);
};
