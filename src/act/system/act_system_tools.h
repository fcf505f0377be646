#pragma once

#include <string>
#include <string_view>

#include "foundation/text/a10001.h"
#include "platform/math/vector.h"
#include "platform/scene/layers.h"
#include "platform/scene/scene_object.h"

// Operations on trees of objects, for characters and effects. They include inactive objects.
struct ACTSystemTools {
  using SceneObject = platform::SceneObject;

  static constexpr std::string_view FxTag = "Fx";  // marks the effects of characters and weapons
  static constexpr float DEBUG_SHOW_TIME = 4;      // seconds

  struct Names : foundation::Names<Names> {
    const std::string ROOT_NAME = Text(7);     // "bone_root", with which the paths of bones begin
    const std::string EmptyPrefab = Text(10);  // the name of a file that stands for no mesh
  };

  // Tags all objects that throw particles.
  static void SetFxTag(SceneObject& root);
  // Tagged objects get the layer `Bloom` where `layer` is `Actor`, so that they glow.
  static void SetLayer(SceneObject& root, int layer, bool includeChildren);
  // Shows or hides all tagged objects.
  static void SetFxShow(SceneObject& root, bool isShow);
  // Put all tagged objects, or all that throw particles, on the layer `UI` or, with false, back on `Bloom`.
  static void SetUIFxLayerShow(SceneObject& root, bool show);
  static void SetUIParticleLayerShow(SceneObject& root, bool show);

  static int NameToLayer(std::string_view name) { return platform::Layers::NumberOf(name); }
  static std::string_view LayerToName(int layer) { return platform::Layers::NameOf(layer); }

  // Finds an object by name or path. A child goes before objects that lie deeper. Null if there is none.
  static platform::Ref<SceneObject> GetBone(const SceneObject& root, std::string_view boneName);
  // The path to `node` from the root bone or, if it isn't below that, from the top: "bone_root/bone_spine".
  static std::string GetBonePath(const SceneObject& node);

  // Replaces only the first `oldValue` at or after `startAt`.
  static std::string ReplaceFirst(std::string_view input, std::string_view oldValue,
                                  std::string_view newValue, size_t startAt);

  // Draw where a skill seeks its targets, but only in the editor.
  static void DrawCircleRange(platform::Vector3 origin, float radius);
  static void DrawSphereCast(platform::Vector3 origin, platform::Vector3 direction, float radius,
                             float distance);
};
