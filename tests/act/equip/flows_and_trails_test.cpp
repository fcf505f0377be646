/*
 * Checks two kinds of decoration that hang on worn pieces. A flow is an effect component whose
 * values come from the equipment record and which one switch on the controller shows or hides. A
 * trail belongs to a numbered weapon and is turned on through the weapon controller. Flows runs on
 * a freshly loaded guard, Trails on one from the pool, because there it matters whether the
 * character has been given back and taken again.
 */
#include "act/equip/equip_test.h"
#include "platform/render/trail_renderer.h"
#include "platform/scene/description.h"
#include "support/near.h"

// The light that flows over clothes and weapons, and the trails that weapons leave in the air.
namespace act {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class Flows : public EquipTest {
 protected:
  // A cloth and a sword with the same flow.
  Flows() {
    // Taken by value, because the later MakeRecord() for 9103 resets that record.
    ACTDataEquipFlow flow = MakeRecord(9103, 103).FlowList[0];
    // Gives a flat texture where a cube is wanted, which must leave the cube texture empty.
    flow.flashCubeTexPath = flow.flowTexPath;
    flow.flowColorReal = {0.1f, 0.2f, 0.3f, 0.4f};
    flow.flashColorReal = {0.5f, 0.6f, 0.7f, 0.8f};
    flow.flashColor2Real = {0.9f, 0.8f, 0.7f, 0.6f};
    flow.flowSpeedReal = {2, 3};
    flow.flashStrength = 4;
    flow.roundTime = 5;
    flow.flashStrength2 = 6;
    flow.cycleTime = 7;
    flow.startTime2 = 8;
    flow.roundTime2 = 9;
    flow.useLayer2 = true;
    MakeRecord(9103, 103).FlowList = MakeRecord(9110, 110).FlowList = {flow};
  }

  Ref<FlowFlashEffect> Find(const char* piece) const {
    for (const Ref<FlowFlashEffect>& effect : hero->GetOwner().GetAllInChildren<FlowFlashEffect>())
      if (effect->GetOwner().GetName() == piece) return effect;
    return nullptr;
  }

  const Ref<ACTActor> hero = Load(Guard);
  // Must stay below `hero`, since members are initialised in the order of declaration.
  ACTEquipController& all = *hero->equipController;
};

TEST_F(Flows, ShowWhatTheirRecordSays) {
  all.AddEquip(9110, 0, 1);
  all.AddEquip(9103, 0, 1);
  Finish();
  for (const char* piece : {"body", "Sword(Clone)"}) {
    SCOPED_TRACE(piece);
    const Ref<FlowFlashEffect> effect = Find(piece);
    ASSERT_TRUE(effect && effect->IsEffectOn());
    const FlowFlash& flash = effect->GetFlash();
    EXPECT_THAT(flash.FlowColor, test::IsNear(Color{0.1f, 0.2f, 0.3f, 0.4f}));
    EXPECT_THAT(flash.FlashColor, test::IsNear(Color{0.5f, 0.6f, 0.7f, 0.8f}));
    EXPECT_THAT(flash.FlashColor2, test::IsNear(Color{0.9f, 0.8f, 0.7f, 0.6f}));
    EXPECT_THAT(flash.FlowSpeed, test::IsNear(Vector2{2, 3}));
    EXPECT_THAT((std::vector{flash.FlashStrength, flash.RoundTime, flash.FlashStrength2, flash.CycleTime,
                             flash.StartTime2, flash.RoundTime2}),
                ElementsAre(4, 5, 6, 7, 8, 9));
    EXPECT_TRUE(flash.UseLayer2);
    EXPECT_TRUE(flash.FlowTex);
    EXPECT_FALSE(flash.FlashCubeTex) << "it is flat";
    const Ref<Material> material = effect->GetOwner().Get<Renderer>()->GetSharedMaterial();
    // The cloth has it too, as its flow is a copy of the sword's.
    EXPECT_EQ(material->name, "SwordFlow");
    EXPECT_EQ(material->GetTexture("_FlowTex"), flash.FlowTex);
  }
}

TEST_F(Flows, AreSeenWhileTheirSwitchIsOn) {
  all.AddEquip(9110, 0, 1);
  // Comes between the two pieces on purpose: the cloth has been asked for but not waited for, the
  // sword is asked for later, and both must end up dark.
  all.SetEquipFlowShow(false);
  all.AddEquip(9103, 0, 1);
  Finish();
  const Ref<FlowFlashEffect> cloth = Find("body"), sword = Find("Sword(Clone)");
  EXPECT_FALSE(cloth->IsEffectOn() || sword->IsEffectOn());
  all.SetEquipFlowShow(true);
  EXPECT_TRUE(cloth->IsEffectOn() && sword->IsEffectOn());
  // Flow 0 means none. Turning the switch off and on afterwards must not light the effect again.
  all.equipCloth.ChangeFlow(0);
  Finish();
  for (const bool on : {false, true}) all.SetEquipFlowShow(on);
  EXPECT_FALSE(cloth->IsEffectOn()) << "nothing flows there any more";
}

TEST_F(EquipTest, WeaponsMayMarkTheirColliderPoint) {
  // The log would show a complaint if the component type were not accepted.
  MakeTemplate(R"({"children": [{"components": [{"type": "ACTWeaponColliderPoint"}]}]})");
  EXPECT_THAT(TakeLog(), IsEmpty());
}

class Trails : public EquipTest {
 protected:
  Trails() {
    hero->equipController->AddEquip(104, 0, 0);
    Finish();
  }

  // The numbers of the weapons that leave a trail.
  std::vector<int32_t> List() const {
    std::vector<int32_t> numbers;
    for (const Ref<TrailRenderer>& trail : hero->GetOwner().GetAllInChildren<TrailRenderer>())
      if (trail->emits) numbers.push_back(trail->GetOwner().GetInParents<ACTTagWeapon>()->WeaponID);
    return numbers;
  }

  Ref<ACTActor> hero = Take(Guard);
};

TEST_F(Trails, FollowTheWeaponsThatTheyAreAskedFor) {
  ACTWeaponController& weapons = *hero->weaponController;
  weapons.ClearAllWeaponTrailEmit();
  weapons.SetWeaponTrailEmit(2, true);
  // There is no trail for number 3, so the request changes nothing and only 2 is listed.
  weapons.SetWeaponTrailEmit(3, true);
  EXPECT_THAT(List(), ElementsAre(2));
  weapons.SetWeaponTrailEmit(1, true);
  weapons.SetWeaponTrailEmit(2, false);
  EXPECT_THAT(List(), ElementsAre(1));
  weapons.ClearAllWeaponTrailEmit();
  EXPECT_THAT(List(), IsEmpty());

  // A weapon that is put on now has no trail before the next life.
  for (const bool isNextLife : {false, true}) {
    hero->equipController->equipWeapon.TakeOff();
    hero->equipController->AddEquip(104, 0, 0);
    Finish();
    if (isNextLife) {
      GiveBack(hero);
      hero = Take(Guard);
    }
    // Asks `hero` again, because `weapons` still refers to the character that was given back.
    hero->weaponController->SetWeaponTrailEmit(1, true);
    // The flag compares as a number: no trail in the first round, one in the second.
    EXPECT_EQ(List().size(), isNextLife);
  }
}
}  // namespace
}  // namespace act
