/*
 * Times changing the sprite of a hundred icons through XIcon against writing the same values
 * straight to their images. IconWorld sets up the client, the hooks and the sample assets before
 * it creates the icons, then steps frames until the last icon has its image, so that loading stays
 * out of the time.
 */
#include "engine/start/bare_driver.h"
#include "engine/start/game/service_hooks.h"
#include "platform/scene/frame.h"
#include "platform/ui/canvas.h"
#include "support/comparison.h"
#include "support/sample_assets.h"
#include "support/world.h"
#include "ui/atlas/x_icon.h"

namespace {
using namespace platform;

constexpr double FrameSeconds = 1 / 30.0;
constexpr std::array<const char*, 2> Coins = {"Coin1", "Coin2"};

// A panel with a hundred icons, whose atlas is there.
struct IconWorld {
  IconWorld() {
    constexpr int IconCount = 100;
    engine::BareDriver::Create();
    engine::SetControlHooks();
    test::StartSampleAssets();
    SceneObject& canvas = SceneObject::Create("canvas")->Add<Canvas>()->GetOwner();
    for (int i = 0; i < IconCount; ++i)
      icons.push_back(SceneObject::Create("icon", canvas)->Add<XIcon>().Get());
    Show(Coins[0]);
    while (!icons.back()->GetImageWrapper()) Frame::Step(FrameSeconds);
  }

  void Show(const std::string& sprite) const {
    for (XIcon* icon : icons) icon->SetSprite(sprite, Color::White, false, 1, 1);
  }

  const bench::World world;
  std::vector<XIcon*> icons;
};

void ChangeIcons(benchmark::State& state) {
  const IconWorld world;
  // Starts at 1 because the constructor has already shown the first coin, so even the first turn
  // brings a real change.
  for (size_t turn = 1; auto _ : state) world.Show(Coins[turn++ % Coins.size()]);
}

void WriteImages(benchmark::State& state) {
  struct Look {
    Ref<Sprite> sprite;
    Vector2 place, size;
  };
  const IconWorld world;
  std::vector<Look> looks;
  // Lets the icon work out place and size for each coin once, and records them for the baseline to
  // write.
  for (const char* coin : Coins) {
    world.Show(coin);
    const ImageWrapper& image = *world.icons[0]->GetImageWrapper();
    const UiRect& rect = image.GetUiRect();
    looks.push_back({image.GetSprite(), rect.GetAnchoredPosition(), rect.GetSizeDelta()});
  }
  std::vector<ImageWrapper*> images;
  for (const XIcon* icon : world.icons) images.push_back(icon->GetImageWrapper().Get());
  // The second coin was shown last, so starting at 0 makes the first turn a change here too.
  for (size_t turn = 0; auto _ : state) {
    const auto& [sprite, place, size] = looks[turn++ % looks.size()];
    for (ImageWrapper* image : images) {
      image->SetSprite(sprite);
      image->SetColor(Color::White);
      image->GetUiRect().SetAnchoredPosition(place);
      image->GetUiRect().SetSizeDelta(size);
    }
  }
}

const bench::Row IconChange(
    {.name = "icon_change",
     .measured = ChangeIcons,
     .atMost = 3,
     .baseline = WriteImages,
     .baselineText = "the same sprites, colours and rectangles, written to the images"});
}  // namespace
