#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/animator_controller.h"
#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"
#include "platform/data/value.h"
#include "platform/render/material.h"
#include "platform/scene/scene_object.h"
#include "resource/delay/delayed_animator_controller.h"
#include "resource/delay/delayed_material.h"

// Makes what the content stores only as descriptions. All that they name must be loaded.
class AssetCreator {
 public:
  // The paths of the next two, which are always there.
  static constexpr std::string_view DefaultDiffuse = "Default-Diffuse", DefaultParticle = "Default-Particle";

  static AssetCreator& Instance() { return platform::Singleton<AssetCreator>(); }

  // Each of these is made once.
  platform::Ref<platform::Material> GetDefaultDiffuseMaterial();
  platform::Ref<platform::Material> GetDefaultParticleMaterial();

  // Null, with a line in the log, for a shader that is not loaded.
  static platform::Ref<platform::Shader> GetShader(std::string_view shaderKey);
  // Makes the prototypes of these shaders, also anew. Each material is a copy of the one prototype of its
  // shader.
  void PrepareMaterials(const std::vector<std::string>& shaderKeys);
  // A material whose shader is missing gets the plain one.
  platform::Ref<platform::Material> CreateMaterial(std::string_view name, std::string_view shaderKey);

  // From descriptions. Each raises for a damaged one.
  platform::Ref<platform::Material> CreateMaterial(const platform::Map& description, std::string_view name);
  static platform::Ref<platform::AnimatorController> CreateAnimatorController(
      const platform::Map& description);
  // The stripped template itself. It has its assets, or each of its copies gets them. With `delay` textures
  // and meshes may come later.
  static platform::Ref<platform::SceneObject> CreateGameObject(const platform::Map& description,
                                                               std::string_view physicalPath, bool delay);

  // What is there before its textures and clips are. All who name the same description share it.
  platform::Ref<DelayedMaterial> CreateDelayedMaterial(std::string_view physicalPath);
  platform::Ref<DelayedAnimatorController> CreateDelayAnimatorController(std::string_view physicalPath);
  // Controllers load all their clips, those that are there and, until the next clearing, new ones.
  void FullAllDelayControllers();
  // Ends those of a description that goes. Their textures and clips may go, too, and whoever loads it again
  // must not get them without.
  void ForgetDelayed(std::string_view physicalPath);
  // The clearing: ends also those whose description was never there. The pool calls it after it has deleted
  // bundles.
  void OnDeleteZeroReferrencedAsset();

 private:
  template <class T>
  using Delayed = std::map<std::string, std::unique_ptr<T>, std::less<>>;  // by description

  platform::Ref<platform::Material> SetPrototype(std::string_view shaderKey,
                                                 platform::Ref<platform::Shader> shader);

  platform::Ref<platform::Material> defaultDiffuseMaterial;
  platform::Ref<platform::Material> defaultParticleMaterial;
  platform::OrderedMap<std::string, platform::Ref<platform::Material>> prototypes;  // by shader
  Delayed<DelayedMaterial> delayedMaterials;
  Delayed<DelayedAnimatorController> delayAnimatorControllers;
};
