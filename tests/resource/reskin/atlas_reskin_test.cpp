#include "resource/reskin/atlas_reskin.h"

#include "platform/core/device.h"
#include "platform/files/files.h"
#include "platform/render/sprite.h"
#include "resource/reskin/ios_vest_setting.h"
#include "support/assets_test.h"
#include "support/images.h"

namespace {
using namespace platform;
using test::Lines, test::Png;

const std::string AtlasPath = "GUI$Shop.folder.u";

struct Starter : Component {};

// A development build on a desktop, whose pictures lie in the folder of copies.
class AtlasReskinTest : public test::AssetsTest {
 protected:
  AtlasReskinTest() {
    client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsPlayer);
    Restart();
    Start({}, {});
    Pool().isReleaseMode = false;
    old = Texture::Create(32, 32);
  }

  Ref<Sprite> MakeSprite(std::string_view name, Rect rect) const {
    const Ref<Sprite> sprite = Sprite::Create(old, {rect, {0.5f, 0.25f}, 50, {1, 2, 3, 4}});
    sprite->name = name;
    return sprite;
  }

  static ReskinnedAtlas Reskin(const ReskinnedAtlas::Objects& objects) {
    ReskinnedAtlas result;
    const auto reskin = [](ReskinnedAtlas::Objects objects, ReskinnedAtlas* result) -> Routine<> {
      *result = co_await ReskinAtlas(AtlasPath, std::move(objects));
    };
    const RoutineHandle routine =
        SceneObject::Create("loader")->Add<Starter>()->Start(reskin(objects, &result));
    while (!routine.IsDone()) {
      Settle();
      Step();
    }
    return result;
  }

  Ref<Texture> old;
};

TEST_F(AtlasReskinTest, CutsTheSpritesFromAnotherPicture) {
  PutBytes(AtlasPath + ".png", Png(32, 16));
  const Ref<Sprite> frame = MakeSprite("Frame", {4, 8, 10, 8});
  const Ref<Sprite> tall = MakeSprite("Tall", {0, 0, 8, 32});
  const Ref<Texture> alpha = Texture::Create(32, 32);
  alpha->name = "Shop_alpha";

  const Ref<Texture> sky = Texture::Create(32, 32, TextureKind::Cube);
  sky->name = "Sky_alpha";

  const ReskinnedAtlas atlas = Reskin({frame, tall, old, alpha, sky});
  EXPECT_THAT(TakeLog(), Lines("the picture for sprite Tall"));

  ASSERT_EQ(atlas.objects.size(), 5);
  const Ref<Sprite> newFrame = atlas.objects[0].As<Sprite>();
  EXPECT_EQ(newFrame->name, "Frame");
  EXPECT_EQ(newFrame->texture->height, 16);
  EXPECT_EQ(newFrame->cut.rect, frame->cut.rect);
  EXPECT_EQ(newFrame->cut.pivot, frame->cut.pivot);
  EXPECT_EQ(atlas.objects[1], Ref<Object>(tall));
  EXPECT_EQ(atlas.objects[2], Ref<Object>(old));
  const Ref<Texture> opaque = atlas.objects[3].As<Texture>();
  EXPECT_EQ(opaque->name, "Shop_alpha");
  EXPECT_EQ(opaque->width, 1);
  EXPECT_EQ(atlas.objects[4], Ref<Object>(sky));
  EXPECT_THAT(atlas.leftOver, testing::ElementsAre(newFrame->texture, frame, alpha));
}

TEST_F(AtlasReskinTest, TakesPicturesOfSingleSprites) {
  const std::string folder = Pool().ASSET_ROOT_PATH + "SingleSprites";
  Files::MakeFolders(folder);
  Files::Write(folder + "/coin.png", Png(8, 8));
  Files::Write(folder + "/star.png", Png(8, 8));
  IOSVestSetting::Instance().SingleSpriteNames = {
      {"Coin", AtlasPath}, {"../Gone", AtlasPath}, {"Gone", AtlasPath}, {"Star", "GUI$Bag.folder.u"}};
  const Ref<Sprite> coin = MakeSprite("Coin", {16, 16, 8, 8});
  const Ref<Sprite> gone = MakeSprite("Gone", {0, 0, 8, 8});
  const Ref<Sprite> star = MakeSprite("Star", {0, 0, 8, 8});
  const Ref<Sprite> outside = MakeSprite("../Gone", {0, 0, 8, 8});

  const ReskinnedAtlas atlas = Reskin({coin, gone, star, outside});
  EXPECT_THAT(TakeLog(), Lines("no plain file name"));
  const Ref<Sprite> newCoin = atlas.objects[0].As<Sprite>();
  EXPECT_EQ(newCoin->name, "Coin");
  EXPECT_EQ(newCoin->cut.rect, (Rect{0, 0, 8, 8}));
  EXPECT_EQ(newCoin->hideFlags, 2);  // not in the inspector
  EXPECT_EQ(atlas.objects[1], Ref<Object>(gone));
  EXPECT_EQ(atlas.objects[2], Ref<Object>(star));
  EXPECT_EQ(atlas.objects[3], Ref<Object>(outside));
  EXPECT_THAT(atlas.leftOver, testing::ElementsAre(newCoin->texture, coin));
}

TEST_F(AtlasReskinTest, IsForTheInterfaceOfAReskinnedBuild) {
  EXPECT_FALSE(IsReskinnedAtlas(AtlasPath));
  IOSVestSetting::Instance().ForIOSVest = true;
  EXPECT_TRUE(IsReskinnedAtlas(AtlasPath));
  EXPECT_TRUE(IsReskinnedAtlas("Atlas$Icons.folder.u"));
  EXPECT_FALSE(IsReskinnedAtlas("Models$GUI$Tent.u"));
}
}  // namespace
