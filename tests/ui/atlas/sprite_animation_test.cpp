#include "platform/picture/pictures.h"
#include "resource/pool/asset_status.h"
#include "support/near.h"
#include "support/sample_assets.h"
#include "ui/atlas/atlas_test.h"
#include "ui/atlas/game_sprite_animation_utils.h"

namespace {
using namespace platform;
using testing::HasSubstr;

class SpriteAnimations : public ui::AtlasTest {
 protected:
  Ref<SceneObject> Play(const std::vector<std::string>& names) const {
    return GameSpriteAnimationUtils::AddAnimation(canvas->GetOwner(), names, 80, 40);
  }
};

TEST_F(SpriteAnimations, ShowOneSpriteInEachFrameOnceTheirAtlasIsThere) {
  const Ref<SceneObject> holder = Play({"Leaf", "Root", "Seed", "Seed"});
  EXPECT_EQ(ShownIn(*holder), "");
  Arrive();
  StepUntil(*holder, "Leaf");
  EXPECT_THAT(WatchFrames(*holder, 5), testing::ElementsAre("Root", "Seed", "Seed", "Leaf", "Root"));

  const Ref<ImageWrapper> image = holder->GetInChildren<ImageWrapper>();
  const Vector3 corner = canvas->GetTransform().GetWorldPlacement().position;  // the pivot of the parent
  EXPECT_THAT(image->GetUiRect().GetWorldCorners()[0], test::IsNear(corner + Vector3{20, -20, 0}));
  EXPECT_THAT(image->GetUiRect().GetWorldCorners()[2], test::IsNear(corner + Vector3{60, -10, 0}));
  EXPECT_EQ(image->GetColor(), Color(1, 0, 0, 1));
  EXPECT_FALSE(image->takesHits);

  GameSpriteAnimationUtils::SetSpritePlayerAnimation(*holder, false);
  EXPECT_THAT(WatchFrames(*holder, 2), testing::Each("Root"));
  GameSpriteAnimationUtils::SetSpritePlayerAnimation(*holder, true);
  EXPECT_THAT(WatchFrames(*holder, 1), testing::Each("Seed"));

  Destroy(image->GetOwner());
  Step();
  EXPECT_THAT(TakeLog(), testing::IsEmpty());
}

TEST_F(SpriteAnimations, ShareWhatTheyHaveLookedUp) {
  Play({"Leaf"});
  Arrive();
  const auto* leaf = GameAtlasUtils::GetSpriteParams("Leaf");
  Play({"Leaf"});
  Arrive();
  EXPECT_EQ(GameAtlasUtils::GetSpriteParams("Leaf"), leaf);

  const ImageWrapper& image = *canvas->GetOwner().GetInChildren<ImageWrapper>();
  const ui::AtlasSprites sprites = ui::FindSprites({"Leaf", "Root"}, image);
  EXPECT_EQ(ui::FindSprites({"Leaf", "Root"}, image), sprites);
  EXPECT_NE(ui::FindSprites({"Leaf", "Seed"}, image), sprites);
}

TEST_F(SpriteAnimations, ThatArePausedWhileTheyWaitShowTheirFirstSprite) {
  const Ref<SceneObject> holder = Play({"Leaf", "Root"});
  GameSpriteAnimationUtils::SetSpritePlayerAnimation(*holder, false);
  Arrive();
  EXPECT_THAT(WatchFrames(*holder, 2), testing::Each("Leaf"));
}

TEST_F(SpriteAnimations, LeaveOutWhatIsNoSpriteOfTheirAtlasAndSaySoOnce) {
  const Ref<SceneObject> holder = Play({"Leaf", "Tree", "Tree", "Cloud", "Unpainted"});
  Arrive();
  EXPECT_THAT(WatchFrames(*holder, 3), testing::Each("Leaf"));
  EXPECT_THAT(TakeLog(),
              testing::UnorderedElementsAre(HasSubstr("Key [Tree] not found in atlas JSON Atlas/atlas.json"),
                                            HasSubstr("Sprite [Cloud] lies in Mist.prefab"),
                                            HasSubstr("Herbs$Unpainted.u")));

  const Ref<SceneObject> unknown = Play({"Tree", "Leaf"}), unpainted = Play({"Unpainted"});
  Arrive();
  EXPECT_THAT(TakeLog(), testing::IsEmpty()) << "the log has told";
  EXPECT_EQ(ShownIn(*unknown) + ShownIn(*unpainted), "");
}

TEST_F(SpriteAnimations, NeedANameToBegin) {
  EXPECT_THAT([&] { Play({}); }, test::Raises("an animation needs a sprite"));
  EXPECT_FALSE(Play({"", "Leaf"}));
  EXPECT_EQ(canvas->GetOwner().GetChildCount(), 0);
}

// At any moment of the way from the call to the first sprite.
TEST_F(SpriteAnimations, ThatEndEarlyLeaveNothing) {
  for (int frames = 0; frames < 10; ++frames) {
    const Ref<SceneObject> holder = Play({"Leaf"});
    for (int frame = 0; frame < frames; ++frame) {
      Settle();
      Step();
    }
    Destroy(holder);
    Arrive();
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), testing::IsEmpty()) << frames;
  }
}

TEST_F(SpriteAnimations, LoseOnlyTheSpritesWhoseRowsAreDamaged) {
  Assets::PutText("Table.u",
                  R"({"Short": ["Herbs.prefab", "0"], "Flat": ["Herbs.prefab", "0", "0", "1", "1", "1", "0"],
                         "Leaf": ["Herbs.prefab", "0", "0", "40", "20", "40", "20"]})");
  const Ref<SceneObject> holder = Play({"Leaf", "Short"});
  Arrive();
  EXPECT_EQ(ShownIn(*holder), "Leaf");
  EXPECT_THAT(TakeLog(), test::Lines("Atlas/atlas.json, sprite Short: it has 2 texts",
                                     "Atlas/atlas.json, sprite Flat: its frame has no size", "Key [Short]"));
}

TEST_F(SpriteAnimations, KeepTheFirstKeyOfASprite) {
  EXPECT_EQ(GameAtlasUtils::GetSpriteKeyByName("Leaf", "A/{0}"), "A/Leaf");
  EXPECT_EQ(GameAtlasUtils::GetSpriteKeyByName("Leaf", "B/{0}"), "A/Leaf");
}

TEST_F(SpriteAnimations, TurnTheCoinOfTheSample) {
  test::StartSampleAssets();
  const Ref<SceneObject> coin =
      Play({"Coin1", "Coin2", "Coin3", "Coin4", "Coin5", "Coin6", "Coin7", "Coin8"});
  Arrive();
  StepUntil(*coin, "Coin1");
  const Ref<ImageWrapper> image = coin->GetInChildren<ImageWrapper>();
  const float width = image->GetUiRect().GetRect().width;
  StepUntil(*coin, "Coin5");
  EXPECT_LT(image->GetUiRect().GetRect().width, width / 2);

  Pictures::Instance().areWanted = true;
  const Ref<Sprite> edge = image->GetSprite();
  const Vector2 middle = edge->cut.rect.Min() + edge->cut.rect.Size() / 2;
  const Pixels& sheet = edge->texture->GetPixels();
  EXPECT_EQ(sheet.At(static_cast<int>(middle.x), static_cast<int>(middle.y)).a, 1);
}
}  // namespace
