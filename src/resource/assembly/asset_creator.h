#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/animator_controller.h"
#include "platform/core/not_built.h"
#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"
#include "platform/data/value.h"
#include "platform/render/material.h"
#include "platform/scene/scene_object.h"

// Makes what the content stores only as descriptions. All that they name must be loaded.
class AssetCreator {
 public:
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

  // Assets that are filled when somebody sees them.
  static platform::Ref<platform::Material> CreateDelayedMaterial(std::string_view /*physicalPath*/) {
    throw platform::NotBuilt("AssetCreator.CreateDelayedMaterial");
  }
  static platform::Ref<platform::AnimatorController> CreateDelayAnimatorController(
      std::string_view /*physicalPath*/) {
    throw platform::NotBuilt("AssetCreator.CreateDelayAnimatorController");
  }

 private:
  platform::Ref<platform::Material> SetPrototype(std::string_view shaderKey,
                                                 platform::Ref<platform::Shader> shader);

  platform::Ref<platform::Material> defaultDiffuseMaterial;
  platform::Ref<platform::Material> defaultParticleMaterial;
  platform::OrderedMap<std::string, platform::Ref<platform::Material>> prototypes;  // by shader
};
