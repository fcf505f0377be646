#pragma once

#include <string_view>

#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"

// Copies and places scene objects, mostly those of the UI. A null parent means none.
class GameObjectHelper {
 public:
  using SceneObject = platform::SceneObject;
  using Vector2 = platform::Vector2;
  using Vector3 = platform::Vector3;
  template <class T> using Ref = platform::Ref<T>;

  // A copy of the object at `path` below `source`, with its local position and rotation, and scale 1. Raises
  // if there is none.
  static Ref<SceneObject> CloneGameObject(const SceneObject& source, std::string_view path,
                                          Ref<SceneObject> parent);

  // Copies `source` and gives the copy a `T` and a rectangle. The first hooks run before it has its parent.
  template <class T> static Ref<T> AddByTemplate(const SceneObject& source, Ref<SceneObject> parent) {
    const Ref<SceneObject> copy = SceneObject::Copy(source);
    const Ref<T> component = copy->Add<T>();
    SetGameObjectParam(*copy, parent);
    return component;
  }
  template <class T> static Ref<T> AddByTemplate(const SceneObject& source) {
    return AddByTemplate<T>(source, source.GetParent());
  }

  // Gives it a rectangle unless it has one, and the parent. It keeps anchored position, rotation and scale.
  static void SetGameObjectParam(SceneObject& object, Ref<SceneObject> parent);

  // These four raise for an object without a rectangle.
  static Vector2 GetRectPosition(const SceneObject& object);
  static void SetRectPosition(SceneObject& object, Vector2 anchoredPosition);
  static void SetPosition(SceneObject& object, Vector3 localPosition);
  static void SetLocalScale(SceneObject& object, Vector3 scale);

  static void SetZ(platform::Transform& transform, float localZ);
  // Takes a point of `node` into the object's own space, not its parent's, and makes that its local position.
  // So the object lands on the point only if it stood at its parent's origin, unturned and unscaled.
  static void TransformToNodePosition(SceneObject& object, const SceneObject& node, Vector3 point);

  // The object, and those below it that are active in the tree. An unknown name raises.
  static void ChangeGameObjectLayer(SceneObject& object, std::string_view layerName = "UI");
  // The object and all below it.
  static void ChangeGameObjectAllLayer(SceneObject& object, int layer) { object.SetLayer(layer, true); }

  // Only the left and the lower edge count as inside.
  static bool CheckPositionIsInScreen(Vector2 position);
  static bool CheckPositionIsInScreen(Vector2 position, float startX, float startY, float width,
                                      float height);
};
