/*
 * Lets a character tread on dry and wet ground and checks the sounds and effects that its record
 * yields. A step comes either from Tread, which calls the foot event itself, or from the events in
 * the animations. Sounds are collected in the notes, and effects show up as the names that the
 * loader was asked for. The tag of the ground or of a pond decides which entry of the record's
 * lists is used.
 */
#include <fmt/format.h>

#include "act/actor/animation_event.h"
#include "act/actor/characters_test.h"
#include "act/actor/sound_notes.h"
#include "platform/physics/box_collider.h"
#include "platform/render/camera.h"

namespace act {
namespace {
using namespace platform;
using testing::Each, testing::ElementsAre, testing::IsEmpty;

// A character whose every step is heard, as "dry" or "wet", and leaves dust or a splash.
class FootSteps : public CharactersTest {
 protected:
  FootSteps() {
    // The place in the list stands for the ground: 0 is dry, 1 is wet.
    grounds[0].Clip_Name = "dry";
    grounds[1].Clip_Name = "wet";
    data->FootSoundList = grounds;
    hero->actorData = data;
    hero->footStep->canUse = true;
  }

  std::vector<std::string> Tread() const {
    hero->footStep->OnFootEvent();
    return notes.Take();
  }

  SoundNotes& notes = SoundNotes::Install();
  std::vector<ACTBeHitSound> grounds{2};
  const std::shared_ptr<ACTDataActor> data = Driver().SystemData.ActorList.LoadOrCreate(1);
  const Ref<ACTActor> hero = MakeCharacter();
};

// The whole ground is wet, since a step that finds no ground counts as dry.
TEST_F(FootSteps, FindTheGroundOverAHill) {
  ground->GetOwner().tag = "Water";
  ground->SetHills({{.x = 0, .z = 10, .width = 20, .height = 4}});
  hero->GetOwner().Add<AnimationEvent>()->onFootEvent =
      Action<int32_t>::Of(hero, [this](int32_t) { hero->footStep->OnFootEvent(); });
  hero->actorController->Move({0, 0, 2});
  float highest = 0;
  // 300 frames are 10 seconds, and at 2 m/s they lead from 0 over the middle of the hill at 10 to
  // its far side at 20.
  for (int frame = 0; frame < 300; ++frame) {
    Step(1.0 / 30);
    highest = std::max(highest, hero->GetPosition().y);
  }
  EXPECT_NEAR(highest, 4, 0.05);
  const std::vector<std::string> heard = notes.Take();
  EXPECT_THAT(heard, Each(std::string("wet on 0")));
  // Each also holds for an empty list, so the number has to be checked as well.
  EXPECT_NEAR(heard.size(), 25, 1);  // two in 0.8 seconds, for 10 seconds
}

TEST_F(FootSteps, AreWetInWaterOfAnyDepth) {
  const Ref<SceneObject> pond = SceneObject::Create("pond");
  pond->tag = "Water";
  const Ref<BoxCollider> water = pond->Add<BoxCollider>();
  water->SetTrigger(true);
  const std::pair<float, const char*> depths[] = {
      {0.02f, "wet on 0"}, {0.9f, "wet on 0"}, {1.5f, "wet on 0"}, {3, "dry on 0"}};
  for (const auto& [depth, heard] : depths) {
    SCOPED_TRACE(depth);
    // The water is once a thin sheet at the surface and once a body down to the ground. Its top is
    // at the depth in both cases: for 0.9 the centre is at 0.895 or at 0.45.
    for (const Vector3 size : {Vector3{9, 0.01f, 9}, Vector3{9, depth, 9}}) {
      water->SetSize(size);
      pond->GetTransform().SetPosition({0, depth - size.y / 2, 0});
      EXPECT_THAT(Tread(), ElementsAre(heard));
    }
  }
}

TEST_F(FootSteps, LeaveWhatItsRecordHasForTheGround) {
  const Ref<SceneObject> eye = SceneObject::Create("eye");
  eye->GetTransform().SetPosition({0, 0, -9});
  eye->Add<Camera>()->isMain = true;
  constexpr std::pair<int32_t, const char*> effects[] = {{5, "dust"}, {6, "splash"}};
  for (const auto& [id, name] : effects) {
    Driver().SystemData.VisualFXList.LoadOrCreate(id)->Perfabs_H_Name = name;
    loader.templates[name] = SceneObject::CreateTemplate(name);
  }
  const auto tread = [&](std::vector<int32_t> ids, size_t sounds, const char* tag) {
    data->FootFxList = std::move(ids);
    data->FootSoundList.assign(grounds.begin(), grounds.begin() + sounds);
    ground->GetOwner().tag = tag;
    // The list is emptied first and read after a step, so it holds just the effects of this tread,
    // which follow the sounds in the result.
    loader.asked.clear();
    std::vector<std::string> left = Tread();
    Step();
    left.insert(left.end(), loader.asked.begin(), loader.asked.end());
    return left;
  };
  EXPECT_THAT(tread({5, 6}, 2, "Terrain"), ElementsAre("dry on 0", "dust"));
  EXPECT_THAT(tread({5, 6}, 2, "Water"), ElementsAre("wet on 0", "splash"));
  // The list has no second sound now, and the dry one doesn't take its place.
  EXPECT_THAT(tread({5, 6}, 1, "Water"), ElementsAre("splash"));
  EXPECT_THAT(tread({0}, 1, "Terrain"), ElementsAre("dry on 0"));
  EXPECT_THAT(tread({5}, 0, "Water"), IsEmpty());
  hero->IsUseFootSmoke = false;
  EXPECT_THAT(tread({5}, 1, "Terrain"), ElementsAre("dry on 0"));
  hero->isUseFootSound = false;
  EXPECT_THAT(tread({5}, 1, "Terrain"), IsEmpty());
  // The sound is allowed again, so the silence below is due to canUse.
  hero->isUseFootSound = true;
  hero->footStep->canUse = false;
  EXPECT_THAT(tread({5}, 1, "Terrain"), IsEmpty());
}

// The events in the sample's animations.
TEST_F(FootSteps, AndOtherCallsReachWhoeverListens) {
  const Ref<AnimationEvent> calls = hero->GetOwner().Add<AnimationEvent>();
  std::vector<std::string> heard;
  const auto watch = [&](int32_t action) {
    hero->animationController->PlayAction(action);
    Step(0.05, 20);
    return std::exchange(heard, {});
  };
  EXPECT_THAT(watch(103), IsEmpty()) << "nobody listens";
  // Played before anyone listens, so that its event isn't counted below.
  hero->animationController->PlayAction(91);
  Step(0.05, 20);

  calls->onEvent = Action<std::string>::Unowned([&](const std::string& name) { heard.push_back(name); });
  const auto note = [&](std::string_view kind) {
    return Action<int32_t>::Unowned(
        [&heard, kind](int32_t value) { heard.push_back(fmt::format("{} {}", kind, value)); });
  };
  calls->onRiderEvent = note("rider");
  calls->onFootEvent = note("foot");
  EXPECT_THAT(watch(103), ElementsAre("rider 1"));
  EXPECT_THAT(watch(91), ElementsAre("rider 0"));
  hero->animationController->PlayActionByName("Slash", 0, 0.1f);
  EXPECT_THAT(watch(0), ElementsAre("strike"));
  hero->animationController->PlayActionByName("walk", 0, 0.1f);
  hero->actorController->Move({0, 0, 2});
  // A watch lasts 1 second, and two steps in 0.8 seconds make three events in that time.
  EXPECT_THAT(watch(0), ElementsAre("foot 0", "foot 1", "foot 0"));
}
}  // namespace
}  // namespace act
