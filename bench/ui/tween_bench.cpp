#include "engine/start/bare_driver.h"
#include "platform/scene/frame.h"
#include "support/comparison.h"
#include "support/world.h"
#include "ui/image/x_image_filling.h"
#include "ui/image/x_image_scale_filling.h"
#include "ui/tween/color_tweens.h"
#include "ui/tween/object_tweens.h"

namespace {
using namespace platform;

struct Idler final : Component {
  void OnFrame() override {}
};

template <class T> void AddImageWith() {
  SceneObject& part = *SceneObject::Create("part");
  part.Add<Image>();
  part.Add<T>();
}

// A thousand components, of these classes by turns.
template <class... Classes> void RestWith(benchmark::State& state) {
  constexpr double FrameSeconds = 1 / 30.0;
  constexpr int Count = 1'000 / sizeof...(Classes);
  const bench::World world;
  engine::BareDriver::Create();
  for (int i = 0; i < Count; ++i) (AddImageWith<Classes>(), ...);
  Frame::Step(FrameSeconds);
  for (auto _ : state) Frame::Step(FrameSeconds);
}

const bench::Row Rest({.name = "tween_rest",
                       .measured = RestWith<XImageFilling, XImageScaleFilling, VUzidObjectTweenPosition,
                                            VUzidObjectTweenRotation, XImageTweenColor>,
                       .atMost = 1.5,
                       .baseline = RestWith<Idler>,
                       .baselineText = "as many components with an empty step"});
}  // namespace
