#include "combat/move/movers_test.h"
#include "combat/state/state_manager.h"
#include "support/near.h"
#include "support/tables.h"

namespace combat {
namespace {
using namespace platform;
using Mode = AccordingMode;
using test::IsNear;

using Followers = MoversTest;

TEST_F(Followers, RunAfterTheirPlace) {
  const Ref<EntityCreature> wolf = Come();
  ACTActor& model = *wolf->actor;
  const struct {
    const char* name;
    Vector3 place;  // seen from the model
    Vector3 speed;
    float ownSpeed = 500;
    bool flies = false, isRooted = false;
  } cases[] = {
      {"far", {9.5f, 0, 0}, {4.8f, 0, 0}},
      {"near", {0.4f, 0, 0}, {}},
      {"too near for its speed", {0.9f, 0, 0}, {}, 1000},
      {"not so near", {1, 0, 0}, {9.6f, 0, 0}, 1000},
      {"above it", {0, 5, 0}, {}},
      {"above it, and it flies", {0, 5, 0}, {0, 4.8f, 0}, 500, true},
      {"there, and it flies", {0, 0.4f, 0}, {}, 500, true},
      {"rooted", {5, 0, 0}, {}, 500, false, true},
      {"rooted and far too far", {15, 0, 0}, {}, 500, false, true},
  };
  for (const auto& [name, place, speed, ownSpeed, flies, isRooted] : cases) {
    Set(wolf, "speed", ownSpeed);
    constexpr int32_t Rooted = 2;
    wolf->stateManager->SetState(Rooted, isRooted);
    model.isFly = flies;
    wolf->position = model.GetPosition() + place;
    model.actorController->Move({1, 0, 1});
    StepMoves(0.05f);
    EXPECT_THAT(SpeedOf(*wolf), IsNear(speed)) << name;
  }
}

TEST_F(Followers, AreTakenThereIfTheyFallTooFarBehind) {
  const Ref<EntityCreature> wolf = Come();
  wolf->position = {12.1f, 3, 0};
  StepMoves(0.05f);
  EXPECT_EQ(wolf->actor->GetPosition(), wolf->position);
}

TEST_F(Followers, KeepAnEyeOnTheirTarget) {
  constexpr int32_t Stiff = 5;
  test::AddRows("spell_state", {"<id>5</id><turn_able>1</turn_able>"});
  const Ref<EntityCreature> wolf = Come(), prey = Make("Monster");
  const Vector3 ahead = Vector3::Forward, right = Vector3::Right;
  const struct {
    const char* name;
    Vector3 prey;  // seen from the wolf, which runs to the right; zero for none
    bool canTurn;
    Vector3 face;
    bool isSideways;
  } cases[] = {
      {"nobody", {}, true, right, false},
      {"nobody, and it can't turn", {}, false, ahead, false},
      {"across", {0, 0, 5}, false, ahead, true},
      {"before it", {5, 0, 0}, true, right, false},
      {"behind it", {-5, 0, 0}, true, -right, false},
      {"on a hill", {0, 5, 5}, true, Unit(Vector3{0, 1, 1}), true},
  };
  for (const auto& [name, place, canTurn, face, isSideways] : cases) {
    wolf->actor->GetTransform().SetForward(ahead);
    wolf->stateManager->SetState(Stiff, !canTurn);
    wolf->SetTargetId(place == Vector3::Zero ? 0 : prey->id);
    prey->position = wolf->actor->GetPosition() + place;
    wolf->position = wolf->actor->GetPosition() + right * 5;
    StepMoves(0.05f);
    EXPECT_THAT(wolf->actor->GetForward(), IsNear(face)) << name;
    EXPECT_EQ(wolf->actor->actorState->RightMove, isSideways) << name;
  }
}

TEST_F(Followers, LeadTheirCreatureInOtherModes) {
  const Ref<EntityCreature> wolf = Come();
  const std::pair<Mode, Vector3> cases[] = {{Mode::AccordingActor, {1, 0, 0}},
                                            {Mode::AccordingAnimationClip, {1, 0, 0}},
                                            {Mode::AccordingElevator, {}}};
  for (const auto& [mode, speed] : cases) {
    wolf->actor->actorController->Move({1, 0, 0});
    wolf->moveManager->SetAccordingMode(mode);
    wolf->actor->SetPosition({7, static_cast<float>(mode), 0});
    StepMoves(0.05f);
    EXPECT_EQ(wolf->position, wolf->actor->GetPosition());
    EXPECT_EQ(SpeedOf(*wolf), speed);
  }
}
}  // namespace
}  // namespace combat
