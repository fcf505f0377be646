/*
 * Checks when afterimages of a running guard are taken, where they stand and how long they last.
 * Dash moves the guard by a metre per frame and collects the places of the images in sight, so
 * each expected list reads as a timeline. A place also tells when its image was taken.
 */
#include "act/equip/equip_test.h"
#include "act/skill/act_animation_bake.h"
#include "act/skill/act_ghost_shadow.h"
#include "platform/render/asset.h"

namespace act {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

using Marks = std::vector<int>;

// A guard who runs along x, a metre in each frame.
struct Afterimages : EquipTest {
  Afterimages() {
    hero->equipController->AddEquip(110, 0, 0);
    hero->actorController->isStatic = true;
    Finish();
  }

  static ACTEventGhostShadow LookFor(float duration, float fadeTime, float minDistance = 0) {
    ACTEventGhostShadow look;
    look.SkillID = 7;
    look.Duration = duration;
    look.Interval = 0.1f;
    look.FadeTime = fadeTime;
    look.MinDistance = minDistance;
    look.Inside = 8;
    return look;
  }
  SceneObject& Body() const { return hero->boneController->GetHumanBody()->GetOwner(); }
  std::vector<FrameDrawing> OfBody() const {
    std::vector<FrameDrawing> images;
    Body().Get<AfterImages>()->ListDrawings(images);
    return images;
  }
  // Where the images of the body are that one sees, in each frame until all are gone.
  std::vector<Marks> Dash() const {
    std::vector<Marks> seen;
    // The bound keeps a run that never fades from looping forever; its last list is then not empty
    // and the comparison fails.
    for (int x = 1; x < 20; ++x) {
      Marks& places = seen.emplace_back();
      for (const FrameDrawing& image : OfBody())
        places.push_back(static_cast<int>(std::lround(image.toWorld.columns[3].x)));
      if (places.empty()) break;
      hero->SetPosition({static_cast<float>(x), 0, 0});
      Step();
    }
    // Back to the start, so the next run counts its places from 0 again.
    hero->SetPosition({});
    return seen;
  }

  const Ref<ACTActor> hero = Load(Guard);
};

TEST_F(Afterimages, StayWhereTheyWereTakenAndGoInTheirTime) {
  const auto run = [&](const ACTEventGhostShadow& look) {
    hero->equipController->GhostShadow(look);
    return Dash();
  };
  // With frames of 0.1 s, images are taken at 0, 0.1 and 0.2, within the 0.25. Each lasts 0.35, so
  // it is seen in four frames: the first at 0 to 0.3, the last at 0.2 to 0.5.
  EXPECT_THAT(run(LookFor(0.25f, 0.35f)), ElementsAre(Marks{0}, Marks{0, 1}, Marks{0, 1, 2}, Marks{0, 1, 2},
                                                      Marks{1, 2}, Marks{2}, Marks{}));
  // After 1 m the guard is still nearer than 1.5 to the last image, so only every second frame
  // takes one.
  EXPECT_THAT(run(LookFor(0.45f, 0.25f, 1.5f)), ElementsAre(Marks{0}, Marks{0}, Marks{0, 2}, Marks{2},
                                                            Marks{2, 4}, Marks{4}, Marks{4}, Marks{}));
  EXPECT_THAT(run(LookFor(0, 0.15f)), ElementsAre(Marks{0}, Marks{0}, Marks{}));
  EXPECT_THAT(run(LookFor(-1, 1)), ElementsAre(Marks{}));
  EXPECT_THAT(run(LookFor(0.25f, 0)), ElementsAre(Marks{})) << "nobody sees one that fades at once";
}

TEST_F(Afterimages, FadeTogetherAndReuseWhatTheyAreMadeOf) {
  hero->equipController->GhostShadow(LookFor(0.15f, 0.4f));
  Step(0.1, 2);
  const std::vector<FrameDrawing> images = OfBody();
  ASSERT_EQ(images.size(), 2u);
  EXPECT_EQ(images[0].material, images[1].material);
  EXPECT_EQ(images[0].pose, images[1].pose);
  // The images share one material, so they share one fade. The younger is 0.1 old out of 0.4,
  // which leaves 8 * 0.75 = 6; the older alone would be at 4.
  EXPECT_FLOAT_EQ(images[0].material->GetFloat("_Inside"), 6) << "as the younger one";
  // Lets the images fade completely, so that the next run can take over their assets.
  Dash();

  const size_t assets = platform::Asset::CountLiving();
  hero->equipController->GhostShadow(LookFor(0.15f, 0.4f));
  Step();
  EXPECT_EQ(platform::Asset::CountLiving(), assets);
  EXPECT_EQ(OfBody().front().pose, images[0].pose);
}

TEST_F(Afterimages, OfAWholeModelComeAtLeastOnce) {
  const Ref<ACTAnimationBake> bake = Body().Add<ACTAnimationBake>();
  bake->Play(-1, 0.1f, 0.15f);
  EXPECT_THAT(Dash(), ElementsAre(Marks{0}, Marks{0}, Marks{}));
  const size_t assets = platform::Asset::CountLiving();
  bake->Play(0.05f, 0.1f, 0.15f);
  // The second image is taken at 0.1 although the duration is only 0.05.
  EXPECT_THAT(Dash(), ElementsAre(Marks{0}, Marks{0, 1}, Marks{1}, Marks{}));
  EXPECT_EQ(platform::Asset::CountLiving(), assets);
}
}  // namespace
}  // namespace act
