#pragma once

#include <string>
#include <vector>

#include "foundation/text/a10001.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene_object.h"
#include "support/world_test.h"

namespace test {
// A thing with a renderer, for effects on its material.
struct MaterialTest : WorldTest {
  MaterialTest() { a10001::LoadLocal(); }

  // Its shader lists these properties.
  static platform::Ref<platform::Material> MakeMaterial(std::vector<std::string> properties) {
    platform::ShaderDescription description;
    description.textures = std::move(properties);
    return platform::Material::Create(platform::Shader::Create("shader", description));
  }

  const platform::Ref<platform::SceneObject> thing = platform::SceneObject::Create("thing");
  const platform::Ref<platform::MeshRenderer> renderer = thing->Add<platform::MeshRenderer>();
};
}  // namespace test
