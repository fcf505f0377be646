/*
 * Checks where effects come to stand and how they are turned, by location type, slot, offset,
 * angles and random numbers. Some tests play through the manager and read the transform of the
 * spark; the one for blows calls ACTVisualFxLocator directly and reads the effect, which needs no
 * object for that. Many expected numbers rest on MakeHero: his scale of 2 counts for some types
 * and not for others, and his turn of 90 degrees takes z to x and x to -z.
 */
#include "act/effects/act_visual_fx_locator.h"
#include "act/effects/effects_test.h"
#include "platform/core/random.h"
#include "platform/physics/box_collider.h"
#include "platform/physics/physics.h"
#include "platform/render/particle_renderer.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "support/allocations.h"
#include "support/near.h"

namespace act {
namespace {
using namespace platform;
using test::IsNear, test::Lines;
using Location = ACTVFXLocationType;

struct EffectPlacement : EffectsTest {
  // An effect that is moved by (1, 0, 2) from its location, and turned round.
  static ACTEventVisualFX MakeEvent(Location type, std::string_view slot) {
    ACTEventVisualFX event;
    event.Perfabs_H_Name = "spark";
    event.Duration = -1;
    event.LocationType = type;
    event.LocationReal = {1, 0, 2};
    event.RocationReal = {0, 180, 0};
    event.Slot = slot;
    return event;
  }
};

TEST_F(EffectPlacement, FollowsTheTypeOfTheLocation) {
  // For SELF_LOCAL the offset (1, 0, 2) is doubled and turned to (4, 0, -2), which gives (14, 0,
  // 3). For SELF_WORLD it is turned but not doubled, so (2, 0, -1) gives (12, 0, 4). SELF_SLOT and
  // SLOT_WORLD begin at the hand, (12, 2, 5), instead.
  const struct {
    Location type;
    Vector3 place, forward;
    // SELF_LOCAL_ONLY_POS has its offset at first, at (12, 0, 4), but a frame later it is at the
    // character itself, (20, 0, 5).
    Vector3 placeAfterMove;  // of the character, by 10 along x
    std::string_view slot = "hand";
    Vector3 location = {};
  } cases[] = {
      {Location::SELF_LOCAL, {14, 0, 3}, {-1, 0, 0}, {24, 0, 3}},
      {Location::SELF_SLOT, {10, 2, 1}, {0, 0, 1}, {20, 2, 1}},
      {Location::SELF_WORLD, {12, 0, 4}, {-1, 0, 0}, {12, 0, 4}},
      {Location::SLOT_WORLD, {14, 2, 4}, {1, 0, 0}, {14, 2, 4}},
      {Location::CUSTOM_WORLD, {5, 0, 2}, {1, 0, 0}, {5, 0, 2}, "", {3, 0, 3}},
      {Location::CUSTOM_WORLD, {1, 0, 2}, {0, 0, -1}, {1, 0, 2}},  // the origin counts as no place
      {Location::SELF_LOCAL_ONLY_POS, {12, 0, 4}, {1, 0, 0}, {20, 0, 5}},
      {Location::SELF_SLOT_ONLY_POS, {14, 2, 4}, {1, 0, 0}, {22, 2, 5}},
      {Location::SELF_LOCAL_SLOT, {14, 0, 3}, {0, 0, 1}, {24, 0, 3}},
      {Location::SELF_LOCAL_ONLY_POS_WORLD_FACE, {11, 0, 7}, {0, 0, -1}, {20, 0, 5}},
      {Location::BEHIT_LOCAL, {0, 0, 0}, {0, 0, 1}, {0, 0, 0}},
      {Location::SELF_SLOT, {1, 0, 2}, {0, 0, -1}, {1, 0, 2}, "tail"},
      {Location::SELF_LOCAL_SLOT, {14, 0, 3}, {-1, 0, 0}, {24, 0, 3}, "tail"},
      {Location::SLOT_WORLD, {0, 0, 0}, {0, 0, 1}, {0, 0, 0}, "tail"},
      {Location::SELF_SLOT_ONLY_POS, {0, 0, 0}, {0, 0, 1}, {0, 0, 0}, "tail"},
  };
  for (const auto& [type, place, forward, placeAfterMove, slot, location] : cases) {
    SCOPED_TRACE(testing::Message() << "type " << int(type) << " on \"" << slot << "\"");
    const Ref<ACTActor> hero = MakeHero();
    const uint32_t guid = Manager().PlayACTEventVisualFX(MakeEvent(type, slot), hero, location);
    const Transform& spark = Shown().GetTransform();
    EXPECT_THAT(spark.GetPosition(), IsNear(place));
    EXPECT_THAT(spark.GetForward(), IsNear(forward));
    hero->GetTransform().SetPosition({20, 0, 5});
    Step();
    EXPECT_THAT(spark.GetPosition(), IsNear(placeAfterMove));
    Manager().StopVisualFX(guid);
    DestroyNow(Ref(hero->GetOwner()));
  }
  // Four cases name a slot that the hero lacks, but just two of them say so in the log.
  EXPECT_THAT(TakeLog(), Lines("slotName:tail not exist in hero", "slotName:tail not exist in hero"));
}

// The victim stands 5 m before the attacker. It is turned and twice as large, so for the attacker the box
// around its chest is 1 m deep and 4 m high.
TEST_F(EffectPlacement, FindsWhereABlowLands) {
  const Ref<SceneObject> model = SceneObject::Create("struck");
  model->GetTransform().SetLocalPlacement({{0, 0, 5}, Quaternion::FromEuler({0, 90, 0}), {2, 2, 2}});
  SceneObject::Create("chest", model)->GetTransform().SetLocalPosition({0, 0.5f, 0});
  const Ref<ACTActor> struck = ACTSystemDriver::actorManager().CreateActor(*model, 0);
  const Ref<ACTActor> attacker = MakeActor("attacker", {});
  // Between the two, but on a layer that doesn't count.
  const Ref<SceneObject> wall = SceneObject::Create("wall");
  wall->GetTransform().SetPosition({0, 1, 2});
  wall->Add<BoxCollider>();

  // The chest is 0.5 * 2 = 1 m above (0, 0, 5), so the box is centred on (0, 1, 5). Its size of
  // 0.5 in x becomes 1 m along z, which puts the near side at 5 - 0.5 = 4.5. A way that misses the
  // box gives its centre.
  const struct {
    const char* rule;
    Vector3 place, forward;
    float yaw = 0;  // of the attacker
    // The offset turns with the attacker: at 90 degrees (-1, 1, 0) becomes (0, 1, 1), so the way
    // runs along z although he looks along x. The effect's forward comes from him, not from the
    // way.
    Vector3 offset = {0, 1, 0};
    Vector3 angles = {};
    // With "tail" the box is centred on (0, 0, 5). Being 4 m high, it reaches from -2 to 2 and is
    // still hit at a height of 1.
    const char* slot = "chest";  // null for a character without a box
  } cases[] = {
      {"On the near side of the box", {0, 1, 4.5f}, {0, 0, 1}},
      {"Whoever looks away misses it", {0, 1, 5}, {0, 0, -1}, 180},
      {"The way leads from him to the offset", {0, 1, 4.5f}, {1, 0, 0}, 90, {-1, 1, 0}},
      {"The angles turn it as he sees it", {0, 1, 5}, {0, 0, -1}, 90, {0, 1, 0}, {0, 90, 0}},
      {"A box without its bone is around the feet", {0, 1, 4.5f}, {0, 0, 1}, 0, {0, 1, 0}, {}, "tail"},
      {"Without a box it is at the feet", {0, 0, 5}, {0, 0, 1}, 0, {0, 1, 0}, {}, nullptr},
  };
  for (const auto& [rule, place, forward, yaw, offset, angles, slot] : cases) {
    SCOPED_TRACE(rule);
    const auto data = std::make_shared<ACTDataActor>();
    if (slot) {
      data->BeHitBoxList.resize(1);
      data->BeHitBoxList[0].Slot = slot;
      data->BeHitBoxList[0].BoxSizeReal = {0.5f, 2, 1};
    }
    struck->actorData = data;
    attacker->GetTransform().SetRotation(Quaternion::FromEuler({0, yaw, 0}));
    ACTVisualFx effect;
    ACTVisualFxLocator::InitVisualFXLocation(effect, {.actor = struck,
                                                      .locationType = Location::BEHIT_WORLD,
                                                      .offset = offset,
                                                      .rotate = angles,
                                                      .locationActor = attacker});
    EXPECT_THAT(effect.GetLocalPosition(), IsNear(place));
    EXPECT_THAT(effect.GetForward(), IsNear(forward));
  }

  // The last case left the struck one without a box, so the effect goes to the feet: his own at
  // (0, 0, 5), not those of the horse at (9, 0, 9).
  struck->rideId = MakeActor("horse", {9, 0, 9})->ID;
  ACTVisualFx onRider;
  ACTVisualFxLocator::InitVisualFXLocation(
      onRider, {.actor = struck, .locationType = Location::BEHIT_WORLD, .locationActor = attacker});
  EXPECT_THAT(onRider.GetLocalPosition(), IsNear({0, 0, 5})) << "his mount was not struck";

  DestroyNow(wall);
  ACTVisualFx effect;
  ACTVisualFxLocator::InitVisualFXLocation(effect, {.actor = struck, .locationType = Location::BEHIT_WORLD});
  EXPECT_EQ(effect.GetLocalPosition(), Vector3::Zero);  // nobody has struck
  const LayerMask triggers = Layers::Bit(ACTLayerUtils::Instance().Trigger);
  EXPECT_FALSE(Physics::CastRay({{0, 1, 0}, {0, 0, 1}}, 30, triggers));  // the box takes no taps
}

// The first three random numbers are for the size.
TEST_F(EffectPlacement, OffsetAndSizeMayStray) {
  for (const auto& [type, place] : {std::pair(Location::SELF_WORLD, Vector3{13, 0, 5}),
                                    std::pair(Location::SELF_LOCAL, Vector3{16, 0, 5})}) {
    MakeRecord(1, type).RandomScaleReal = {0.5f, 0.5f, 0.5f};
    // A draw of 0 strays by the full amount downwards, 0.5 not at all, and 1 by the full amount
    // upwards. The sizes become 1.5, 1 and 0.5, and the offset (1, 0, 2) becomes (0, 0, 3).
    // Turned, that is 3 m along x, or 6 m where the hero's scale counts.
    Random::Engine().Foretell({1, 0.5, 0, 0, 0.5, 1});
    Manager().PlayACTBullet(1, {}, MakeHero(), {1, 0, 2}, {}, {}, 0, VisualFXPriority::H, Vector3{1, 1, 1});
    EXPECT_THAT(Shown().GetTransform().GetLocalScale(), IsNear({1.5f, 1, 0.5f}));
    EXPECT_THAT(Shown().GetTransform().GetPosition(), IsNear(place));
  }
}

// The effect must be turned back even where bone and angles add up to no rotation.
TEST_F(EffectPlacement, AnglesMayUndoThoseOfTheBone) {
  ACTEventVisualFX event = MakeEvent(Location::SELF_LOCAL_SLOT, "hand");
  // The hand is turned by 90 degrees against the hero, so -90 leaves the effect looking as he
  // does, along x.
  event.RocationReal = {0, -90, 0};
  Manager().PlayACTEventVisualFX(event, MakeHero(), {});
  EXPECT_THAT(Shown().GetTransform().GetForward(), IsNear({1, 0, 0}));
}

TEST_F(EffectPlacement, ParticlesBeginOnTheSkinUntilTheObjectGoesBack) {
  const Ref<SceneObject> model = SceneObject::Create("model");
  const Ref<SkinnedMeshRenderer> skin = SceneObject::Create("body", model)->Add<SkinnedMeshRenderer>();
  const Ref<ACTActor> actor = ACTSystemDriver::actorManager().CreateActor(*model, 0);
  SceneObject& spark = *loader.templates["spark"];
  for (const EmissionShape shape : {EmissionShape::SkinnedMesh, EmissionShape::Ball})
    SceneObject::Create("particles", spark)->Add<ParticleRenderer>()->shape = shape;
  MakeRecord(1, Location::SELF_LOCAL);

  const uint32_t guid = Manager().PlayACTVisualFX(1, actor);
  // These are used after StopVisualFX too, since the object goes back to the pool and the next
  // effect takes it again.
  const auto particles = Shown().GetAllInChildren<ParticleRenderer>();
  ASSERT_EQ(particles.size(), 2);
  EXPECT_EQ(particles[0]->source, skin);
  EXPECT_FALSE(particles[1]->source);
  Manager().StopVisualFX(guid);
  EXPECT_FALSE(particles[0]->source);

  ACTEventVisualFX event;
  event.Perfabs_H_Name = "spark";
  const uint32_t ofSkill = Manager().PlayACTEventVisualFX(event, actor, {});
  EXPECT_EQ(particles[0]->source, skin);
  Manager().StopVisualFX(ofSkill);

  // Where the slot has no skin, particles keep the source of their own.
  Destroy(skin);
  // The next effect gets the pooled object with this source on it. The body has no skin now, so
  // neither the start nor the stop may clear it.
  particles[0]->source = SceneObject::Create("ghost")->Add<SkinnedMeshRenderer>();
  Manager().StopVisualFX(Manager().PlayACTVisualFX(1, actor));
  EXPECT_TRUE(particles[0]->source);
}

TEST_F(EffectPlacement, AllocatesNothing) {
  const Ref<ACTActor> hero = MakeHero();
  const auto data = std::make_shared<ACTDataActor>();
  data->BeHitBoxList.resize(1);
  data->BeHitBoxList[0].BoxSizeReal = {1, 1, 1};
  hero->actorData = data;
  ACTVisualFx effect;
  const auto placeAll = [&] {
    // Goes through the types by number, so they must run from 0 without gaps, and a type added
    // after the last one named here is not covered.
    for (int type = 0; type <= int(Location::SELF_LOCAL_ONLY_POS_WORLD_FACE); ++type)
      ACTVisualFxLocator::InitVisualFXLocation(effect, {.actor = hero,
                                                        .locationType = Location(type),
                                                        .slotName = "hand",
                                                        .offset = Vector3::One,
                                                        .rotate = Vector3::One,
                                                        .locationActor = hero,
                                                        .randomOffset = Vector3::One});
  };
  // The first round may still make room that is kept for later; the second must do without any
  // allocation.
  placeAll();
  EXPECT_EQ(test::CountAllocations(placeAll), 0);
}
}  // namespace
}  // namespace act
