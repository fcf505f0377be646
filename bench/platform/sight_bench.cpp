/*
 * Times a frame with a camera and 1,000 cubes against a plain loop that tests the cubes' boxes
 * against the camera's view. AddThings builds the cubes for both and returns their bounds, which
 * StepBeforeCamera leaves unused.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "platform/picture/pass.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/cube.h"
#include "platform/scene/frame.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int Things = 1'000;

// All objects lie in the view of a camera at the origin.
std::vector<Box> AddThings() {
  std::vector<Box> boxes;
  for (int i = 0; i < Things; ++i) {
    const Ref<SceneObject> cube = CreateCube("cube");
    // Ten to a row, in rows one behind the other: cube 987 is at x = 2, z = 118.
    cube->GetTransform().SetPosition({static_cast<float>(i % 10) - 5, 0, 20 + static_cast<float>(i / 10)});
    boxes.push_back(cube->Get<Renderer>()->GetBounds());
  }
  return boxes;
}

void StepBeforeCamera(benchmark::State& state) {
  const bench::World world;
  SceneObject::Create("camera")->Add<Camera>();
  AddThings();
  Frame::Step(0.01);
  for (auto _ : state) Frame::Step(0.01);
}

void TestBoxes(benchmark::State& state) {
  const bench::World world;
  const Ref<Camera> camera = SceneObject::Create("camera")->Add<Camera>();
  const std::vector<Box> boxes = AddThings();
  const Matrix toView = camera->GetProjection();  // the camera stands at the origin
  std::array<Vector4, 6> planes;
  std::ranges::transform(Pass::Borders, planes.begin(), [&](Vector4 border) {
    const auto [x, y, z, w] = toView.columns;
    // Carries a border back from clip space to the world: the result dotted with a point equals
    // the border dotted with toView times that point. So the boxes needn't be transformed.
    return Vector4{Dot(x, border), Dot(y, border), Dot(z, border), Dot(w, border)};
  });
  for (auto _ : state) {
    int seen = 0;
    for (const Box& box : boxes) {
      seen += std::ranges::all_of(planes, [&](Vector4 plane) {
        const Vector3 normal = WithoutW(plane);
        const Vector3 reach{std::abs(normal.x), std::abs(normal.y), std::abs(normal.z)};
        // The second term is how far the box reaches to the plane's inner side. With normal {1, 0,
        // 0}, w = 0, a centre at x = -0.3 and an extent of 0.5 the sum is 0.2, so a box that
        // crosses the plane still passes.
        return Dot(normal, box.center) + Dot(reach, box.extents) + plane.w > 0;
      });
    }
    benchmark::DoNotOptimize(seen);
  }
}

const bench::Row FrameSight(
    {.name = "frame_sight",
     .measured = StepBeforeCamera,
     .atMost = 3,
     .baseline = TestBoxes,
     .baselineText = "a loop that tests 1,000 boxes against the six planes of a camera"});
}  // namespace
