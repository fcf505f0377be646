#pragma once

#include <vector>

#include "platform/core/display.h"
#include "platform/picture/pass.h"
#include "platform/picture/pictures.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene_object.h"
#include "support/near.h"
#include "support/world_test.h"

namespace test {
using platform::Camera, platform::Color, platform::Ref;

inline constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

// A screen of 4 x 4 pixels. The camera at the origin sees a metre of the world in each of them.
struct PaintingTest : WorldTest {
  static constexpr platform::Rect Everywhere{-2, -2, 4, 4};

  PaintingTest() {
    platform::Pictures::Instance().areWanted = true;
    platform::Display::Instance().width = platform::Display::Instance().height = 4;
    eye->isOrthographic = true;
    eye->orthographicSize = 2;
  }

  // An upright square. One can see through it if its colour lets one.
  static Ref<platform::MeshRenderer> Put(platform::Rect place, float distance, Color color) {
    const auto [left, bottom] = place.Min();
    const auto [right, top] = place.Max();
    platform::Geometry square{{}, {{0, 1, 2}, {0, 2, 3}}};
    for (const auto [x, y, texturePoint] : {Corner{left, bottom, {0, 0}}, Corner{left, top, {0, 1}},
                                            Corner{right, top, {1, 1}}, Corner{right, bottom, {1, 0}}})
      square.vertices.push_back({{x, y, 0}, {}, texturePoint, color});
    const auto renderer = platform::SceneObject::Create("square")->Add<platform::MeshRenderer>();
    renderer->mesh = platform::Mesh::Create("square", square);
    renderer->SetSharedMaterial(platform::Material::Create(platform::Shader::Create("plain", {})));
    if (color.a < 1) renderer->GetSharedMaterial()->SetRenderQueue(3000);
    renderer->GetTransform().SetPosition({0, 0, distance});
    return renderer;
  }

  // Row by row from the bottom.
  static std::vector<Color> TakePicture() {
    const platform::Display& screen = platform::Display::Instance();
    return Paint(platform::Pass::OfScreen(), screen.width, screen.height).all;
  }

  const Ref<Camera> eye = platform::SceneObject::Create("eye")->Add<Camera>();

 private:
  struct Corner {
    float x, y;
    platform::Vector2 texturePoint;
  };
};
}  // namespace test
