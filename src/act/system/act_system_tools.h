#pragma once

#include <string>
#include <string_view>

#include "foundation/text/a10001.h"
#include "platform/math/vector.h"
#include "platform/scene/layers.h"
#include "platform/scene/scene_object.h"

// What characters and effects do with trees of objects. Their walks take in what is inactive.
struct ACTSystemTools {
  using SceneObject = platform::SceneObject;

  static constexpr std::string_view FxTag = "Fx";  // marks an effect that belongs to a character or weapon
  static constexpr float DEBUG_SHOW_TIME = 4;      // seconds

  struct Names : foundation::Names<Names> {
    const std::string ROOT_NAME = Text(7);     // the bone at which the paths of bones begin
    const std::string EmptyPrefab = Text(10);  // a file that stands for no mesh
  };

  // Tags all that throw particles.
  static void SetFxTag(SceneObject& root);
  // On the layer of characters, what is tagged glows: it gets `Bloom` instead.
  static void SetLayer(SceneObject& root, int layer, bool includeChildren);
  // Makes all that is tagged active or inactive.
  static void SetFxShow(SceneObject& root, bool isShow);
  // All that is tagged, or that throws particles: on the layer of the interface, or back on `Bloom`.
  static void SetUIFxLayerShow(SceneObject& root, bool show);
  static void SetUIParticleLayerShow(SceneObject& root, bool show);

  static int NameToLayer(std::string_view name) { return platform::Layers::NumberOf(name); }
  static std::string_view LayerToName(int layer) { return platform::Layers::NameOf(layer); }

  // By name or path: a child goes before what lies deeper. Null if there is none.
  static platform::Ref<SceneObject> GetBone(const SceneObject& root, std::string_view boneName);
  // From the root bone, or from the uppermost object, to this one: "bone_root/bone_spine".
  static std::string GetBonePath(const SceneObject& node);

  // Only the first that begins at that place or behind it.
  static std::string ReplaceFirst(std::string_view input, std::string_view oldValue,
                                  std::string_view newValue, size_t startAt);

  // In the editor these show where a skill seeks its targets.
  static void DrawCircleRange(platform::Vector3 origin, float radius);
  static void DrawSphereCast(platform::Vector3 origin, platform::Vector3 direction, float radius,
                             float distance);
};
