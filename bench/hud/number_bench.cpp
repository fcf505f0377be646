/*
 * Times damage numbers in two rows: 55 images that float along a path, and the showing of one new
 * number of six pieces. Each row sets the game's own components against a loop that writes places,
 * scales, pivots, sprites or colours straight to as many images. The four runs share NumberWorld,
 * which sets up the driver, a main camera and a layout with a canvas. The floating row steps a
 * frame each round on both sides, while the showing row steps none.
 */
#include <vector>

#include "engine/start/bare_driver.h"
#include "hud/numbers/number_layout.h"
#include "platform/scene/frame.h"
#include "support/comparison.h"
#include "support/world.h"
#include "view/camera/camera_manager.h"

namespace {
using namespace platform;

struct NumberWorld {
  NumberWorld() {
    engine::BareDriver::Create();
    SceneObject& eye = *SceneObject::Create("MainCamera(Clone)");
    eye.Add<Camera>();
    CameraManager::GetInstance().mainCamera = eye.Add<VornMainCamera>();
    layout.holder.Add<Canvas>();
  }

  // Copies the layout's first digit and hangs the copies under its holder, so the loops work on
  // images of the same make as the layout's own.
  std::vector<Ref<Image>> MakeImages(int count) const {
    std::vector<Ref<Image>> images;
    for (int i = 0; i < count; ++i)
      images.push_back(SceneObject::Copy(*layout.digits.GetChild(0), layout.holder)->Get<Image>());
    return images;
  }

  // The order counts: the world must stand before the layout is built, and both before the
  // constructor body adds a canvas to the holder.
  const bench::World world;
  const hud::NumberLayout layout;
};

// Eleven numbers of five pieces.
constexpr int FloatingCount = 11 * 5;
// Twenty steps of 0.034 s make 0.68 s for one flight. Both floating runs start over after that
// many frames.
constexpr int LastStep = 20;
constexpr double StepSeconds = 0.034;

void FloatOn(benchmark::State& state) {
  const NumberWorld numbers;
  std::vector<Ref<XImageFloat>> floats;
  for (const Ref<Image>& image : numbers.MakeImages(FloatingCount))
    floats.push_back(image->GetOwner().Add<XImageFloat>());
  const hud::FloatPath path = hud::GetFloatPath(hud::FloatMode::Hit, false, false);
  int step = 0;
  for (auto _ : state) {
    // The floats start again on frames 0, 20, 40 and so on, so one start is spread over twenty
    // timed frames.
    if (step++ % LastStep == 0) {
      for (const Ref<XImageFloat>& image : floats) image->StartFloat({}, path);
    }
    Frame::Step(StepSeconds);
  }
}

void MoveInALoop(benchmark::State& state) {
  const NumberWorld numbers;
  const std::vector<Ref<Image>> images = numbers.MakeImages(FloatingCount);
  const auto curve = hud::GetFloatPath(hud::FloatMode::Hit, false, false).steps;
  int step = 0;
  for (auto _ : state) {
    // The remainder runs from 0 to 19, so this reads entries 1 to 20 and leaves out entry 0. The
    // path must have at least 21 entries.
    const auto& [side, rise, alpha, scale] = curve[step++ % LastStep + 1];
    for (const Ref<Image>& image : images) {
      Transform& transform = image->GetTransform();
      transform.SetLocalPosition({side * 40, rise * 40, 0});
      transform.SetLocalScale({scale, scale, scale});
      image->SetColor({1, 1, 1, alpha});
    }
    Frame::Step(StepSeconds);
  }
}

const bench::Row HitFloats({.name = "hit_floats",
                            .measured = FloatOn,
                            .atMost = 1.5,
                            .baseline = MoveInALoop,
                            .baselineText = "a loop that writes the same places, sizes and colours"});

// A word, a minus sign and four digits, by turns of two numbers.
constexpr int ShownCount = 6;

void ShowBlow(benchmark::State& state) {
  const NumberWorld numbers;
  numbers.layout.panel.Add<XDamageHandler>();
  const std::vector<Ref<XImageFloat>> pieces = numbers.layout.holder.GetAllInChildren<XImageFloat>();
  int64_t damage = 1234;
  for (auto _ : state) {
    // The damage swaps between 1234 and 6912 - 1234 = 5678. Both have four digits, so the number
    // of pieces stays the same while each digit changes from blow to blow.
    damage = 6912 - damage;
    PerformaceManager::ShowDamageNumber(
        {{0, 0, 10}, {}, damage, AttackType::ATTACK_CRITICAL, AttackType::NONE, false});
    // No frame is stepped in this loop, so the flag is cleared by hand before the next blow.
    for (const Ref<XImageFloat>& piece : pieces) piece->isFloat = false;  // as if it had ended
  }
}

void GiveSprites(benchmark::State& state) {
  const NumberWorld numbers;
  const std::vector<Ref<Image>> images = numbers.MakeImages(ShownCount);
  std::vector<Ref<Sprite>> digits;
  for (const Ref<Image>& digit : numbers.layout.digits.GetAllInChildren<Image>())
    digits.push_back(digit->GetSprite());
  size_t first = 0;
  for (auto _ : state) {
    // The start swaps between 6 and 0, so each image gets another sprite each round. The layout
    // must hold at least 12 digit images, as the highest index is 6 + 5 = 11.
    first = ShownCount - first;
    for (size_t i = 0; i < images.size(); ++i) {
      const Ref<Image>& image = images[i];
      image->SetSprite(digits[first + i]);
      // All images share one position, and the pivot sets them side by side. It counts in widths:
      // image 0 with pivot 3 spans -3 to -2, image 5 with pivot -2 spans 2 to 3, so the row is
      // centred.
      image->GetUiRect().SetPivot({3.0f - static_cast<float>(i), 0.5f});
      image->GetTransform().SetLocalPosition({640, 510, 0});
      image->SetColor({1, 1, 1, 0.5f});
    }
  }
}

const bench::Row HitShown(
    {.name = "hit_shown",
     .measured = ShowBlow,
     .atMost = 2,
     .baseline = GiveSprites,
     .baselineText = "a loop that gives as many images sprites, pivots, places, colours"});
}  // namespace
