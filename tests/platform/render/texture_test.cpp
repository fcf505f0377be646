#include "platform/render/texture.h"

#include "platform/render/image_header.h"
#include "platform/render/sprite.h"
#include "support/images.h"
#include "support/mutator.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::FromHex, test::Png, test::Raises;

using Textures = test::WorldTest;

// 640 x 480 and progressive, after a preview of 16 x 16, a table and some filling.
std::string Jpeg() {
  return FromHex(
      "FF D8 FF E1 00 0F FF C0 00 0B 08 00 10 00 10 01 01 11 00 FF C4 00 08 00 00 01 00 01 00 "
      "FF FF FF C2 00 0B 08 01 E0 02 80 01 01 11 00");
}

TEST_F(Textures, TakeTheirSizeFromTheHeaderOfAnImage) {
  const Ref<Texture> texture = Texture::FromImage(Png(16384, 300) + "pixels");
  EXPECT_EQ(std::pair(texture->width, texture->height), std::pair(16384, 300));

  EXPECT_TRUE(texture->LoadImage(Jpeg()));
  EXPECT_FALSE(texture->LoadImage("<html>"));
  EXPECT_EQ(std::pair(texture->width, texture->height), std::pair(640, 480));
}

TEST_F(Textures, AreNotMadeOfABadHeader) {
  const std::pair<const char*, std::string> cases[] = {
      {"no width", Png(0, 1)},
      {"too high", Png(1, 16385)},
      {"negative as an int", Png(0x80000001, 1)},
      {"another chunk first", Png(1, 1).replace(12, 4, "IDAT")},
      {"a segment of no length", FromHex("FF D8 FF E0 00 00") + Jpeg().substr(2)},
      {"a scan before the frame", FromHex("FF D8 FF DA 00 02") + Jpeg().substr(2)},
      {"a frame too short for a size", FromHex("FF D8 FF C0 00 04 08 00 10 00 10 01")},
  };
  for (const auto& [fault, bytes] : cases) EXPECT_FALSE(Texture::FromImage(bytes)) << fault;
}

TEST(ImageHeaders, SurviveCutsAndMutations) {
  test::Mutator mutator(1);
  for (const std::string& image : {Png(64, 32), Jpeg()}) {
    for (size_t size = 0; size < image.size(); ++size)
      EXPECT_FALSE(ReadImageSize(image.substr(0, size))) << size;
    for (int round = 0; round < test::MutationRounds(); ++round) {
      const ImageSize size = ReadImageSize(mutator.Mutate(image)).value_or(ImageSize{1, 1});
      ASSERT_GT(std::min(size.width, size.height), 0);
      ASSERT_LE(std::max(size.width, size.height), ImageSize::LongestSide);
    }
  }
}

TEST_F(Textures, GiveSpritesThatLieInsideThem) {
  const Ref<Texture> texture = Texture::Create(200, 100);
  EXPECT_EQ(Sprite::Create(texture, {.rect = {50, 50, 100, 25}})->outerRect,
            (Rect{0.25f, 0.5f, 0.5f, 0.25f}));
  EXPECT_THAT([&] { Sprite::Create(texture, {.rect = {0, 1, 200, 100}}); }, Raises("leaves its texture"));

  DestroyNow(texture);
  EXPECT_THAT([&] { Sprite::OfWhole(texture); }, Raises("needs a texture"));
}
}  // namespace
}  // namespace platform
