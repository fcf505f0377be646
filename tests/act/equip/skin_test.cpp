/*
 * Changes light, materials and shaders on a dressed hero and reads the results from the renderers.
 * The fixture loads the hero first, then adds a second material set to the data of its kind and
 * puts on a cloth. Material changes load in the background, so Finish is needed before the result
 * can be read, and orders given before it test what happens when a load is overtaken. Several
 * tests stop game time to show that these effects run on real time.
 */
#include "act/equip/equip_test.h"
#include "act/system/act_system_driver.h"
#include "platform/core/clock.h"
#include "support/allocations.h"
#include "support/near.h"

// What skills and blows do to the skin of a character for a while.
namespace act {
namespace {
using namespace platform;

class Skins : public EquipTest {
 protected:
  static constexpr int32_t Glow = 1, Cape = 2;

  Skins() {
    // The hero is already loaded here, since members are initialised before the constructor body.
    // The set still reaches it through the data of its kind.
    auto& sets = ACTSystemDriver::GetInstance()->SystemData.ActorList.LoadOrCreate(Guard)->MaterialsList;
    sets.push_back({Cape, {{"Assets/Resources/Equipment/Manteau/Cape.mat", "body"}}});
    all.AddEquip(110, 0, 0);
    Finish();
  }

  static ACTEventChangeMaterial ChangeTo(int32_t set) {
    ACTEventChangeMaterial change;
    change.MaterialID = set;
    return change;
  }
  const Renderer& Body() const { return *hero->GetOwner().FindChild("body")->Get<SkinnedMeshRenderer>(); }
  // A value in the property block overrides the one of the material, so the material is read only
  // if the block has none.
  float GetLight() const {
    const ShaderValues &block = Body().propertyBlock, &material = *Body().GetSharedMaterial();
    return (block.IsStored("_HighLight") ? block : material).GetFloat("_HighLight");
  }

  const Ref<ACTActor> hero = Load(Guard);
  ACTEquipController& all = *hero->equipController;
};

TEST_F(Skins, LightUpInRealTimeAlsoUnderNewClothes) {
  Clock::SetTimeScale(0);
  all.HighLight(0.5f, 3);
  all.AddEquip(301, 0, 0);
  // 0.4 of 0.5 seconds have passed, so the light is still on. The second blow then starts its own
  // 0.5 seconds: 0.4 later it holds, although the first would have ended, and at 0.6 it is over.
  Step(0.1, 4);
  EXPECT_EQ(GetLight(), 3);
  all.HighLight(0.5f, 2);
  Step(0.1, 4);
  EXPECT_EQ(GetLight(), 2) << "the second blow counts";
  Step(0.1, 2);
  EXPECT_EQ(GetLight(), 1);
  // Shows through only because the finished blow no longer keeps a value in the property block.
  Body().GetSharedMaterial()->SetFloat("_HighLight", 2);
  EXPECT_EQ(GetLight(), 2) << "a spell may light it up, too";

  const size_t assets = platform::Asset::CountLiving();
  EXPECT_EQ(test::CountAllocations([&] { all.HighLight(0.5f, 3); }), 0);
  EXPECT_EQ(platform::Asset::CountLiving(), assets);
}

// "1" and "2" ask for another material, and "0" ends that. "c" and "d" put on a cloth, and "x" takes it off.
// "." waits until all is loaded.
TEST_F(Skins, HaveTheNewestMaterialUntilTheChangeEndsOrNewClothesCome) {
  // In "10." the change ends while its material is still loading, and the late arrival must not be
  // put on. In "1.d.0" the new cloth has already ended the change, so "0" finds nothing to undo.
  const struct {
    std::string_view steps;
    const char* material;
  } cases[] = {
      {"1.", "Glow"},     {"1.0", "Cloth"},     {"10.", "Cloth"},    {"12.", "Cape"},     {"1.2.", "Cape"},
      {"1.2.0", "Cloth"}, {"1.1.0", "Cloth"},   {"101.", "Glow"},    {"1.d.", "Cloth"},   {"1.d.0", "Cloth"},
      {"1.d.1.", "Glow"}, {"1.d.1.0", "Cloth"}, {"1.x.", "nothing"}, {"1.x0c.", "Cloth"},
  };
  for (const auto& [steps, material] : cases) {
    SCOPED_TRACE(steps);
    all.AddEquip(110, 0, 0);
    const auto before = TakeStock();
    for (const char step : steps) {
      switch (step) {
        case '.': Finish(); break;
        case 'c': all.AddEquip(110, 0, 0); break;
        case 'd': all.AddEquip(301, 0, 0); break;
        case 'x': all.equipCloth.TakeOff(); break;
        // Digits are left here, and their value is the number of the set.
        default: hero->materialAnimationController->PlayMaterialAnimation(ChangeTo(step - '0'));
      }
    }
    const Ref<Material> worn = Body().GetSharedMaterial();
    EXPECT_EQ(worn ? worn->name : "nothing", material);
    hero->materialAnimationController->Reset();
    all.AddEquip(110, 0, 0);
    // The same clothes as at the start of the row, so a material left over from a change would
    // show up in the count.
    EXPECT_EQ(TakeStock(), before);
  }
}

// The time counts from the call, though the material is loaded later.
TEST_F(Skins, MoveTheValuesOfTheirMaterialInRealTime) {
  using Kind = ACTMaterialAnimationType;
  ACTEventChangeMaterial change = ChangeTo(Glow);
  const auto move = [&](const char* name, float from, float to, float duration, Kind kind = Kind::Float) {
    ACTMaterialAnimation& value = change.MaterialAnimationList.emplace_back();
    value.ValueName = name;
    value.ValueType = kind;
    // A colour starts with `from` in x and ends with `to` in y. For 1 and 1 the middle is
    // therefore 0.5 in both.
    value.StartValue = value.StartColorReal.x = from;
    value.EndValue = value.EndColorReal.y = to;
    value.Duration = duration;
  };
  move("_Power", 1, 5, 4);
  // A duration of 0 must give the end value at once.
  move("_Now", 1, 2, 0);
  move("_Tint", 1, 1, 4, Kind::Color);
  Clock::SetTimeScale(0);
  const double start = Clock::RealTime();
  hero->materialAnimationController->PlayMaterialAnimation(change);
  Finish();
  // Loading may have taken real time, so only the rest up to two seconds is waited. Halfway
  // through four seconds `_Power` is 3 on its way from 1 to 5.
  Step(start + 2 - Clock::RealTime());
  const Ref<Material> glow = Body().GetSharedMaterial();
  EXPECT_THAT(glow->GetVector("_Tint"), test::IsNear(Vector4{0.5f, 0.5f, 0, 0}));
  EXPECT_NEAR(glow->GetFloat("_Power"), 3, 1e-4);
  EXPECT_EQ(glow->GetFloat("_Now"), 2);
  Step(3);
  EXPECT_EQ(glow->GetFloat("_Power"), 5);
  EXPECT_EQ(Body().GetSharedMaterial(), glow) << "it stays";

  // A set without a material moves values of the last one.
  hero->materialAnimationController->PlayMaterialAnimation({.ID = 3, .MaterialList = {{"", "body", ""}}},
                                                           change);
  // The values start over from 1, and a quarter of the way to 5 is 2. They move on `glow`, though
  // this set names no material.
  Step(1);
  EXPECT_NEAR(glow->GetFloat("_Power"), 2, 1e-4);
}

TEST_F(Skins, ChangeOnlyWhereTheRightMeshIs) {
  // An empty mesh fits whatever is in the slot; otherwise the path or the name must match what is
  // worn now. The cloth has replaced the mesh "body", so asking for that one changes nothing.
  const struct {
    const char *slot, *mesh;
    const char* changed;
  } cases[] = {
      {"body", "", "body"},
      {"body", "Models/Hero/FeastCloth.mesh.asset", "body"},
      {"body", "FeastCloth", "body"},
      {"body", "Models/Hero/body.mesh.asset", ""},
      {"tail", "", ""},
      {"slot_weapon_right", "Sword", "Sword(Clone)"},
      {"slot_weapon_right", "Staff", ""},
      {"hair", "hair", ""},
  };
  all.AddEquip(103, 0, 0);
  Finish();
  for (const auto& [slot, mesh, changed] : cases) {
    SCOPED_TRACE(fmt::format("{} {}", slot, mesh));
    const ACTActorMaterials set{.ID = 3,
                                .MaterialList = {{"Assets/Resources/Characters/Glow.mat", slot, mesh}}};
    hero->materialAnimationController->PlayMaterialAnimation(set, ChangeTo(3));
    Finish();
    // Gathers the names of all changed renderers, so a change in a wrong place fails the row as
    // well.
    std::string isChanged;
    for (const Ref<Renderer>& renderer : hero->GetOwner().GetAllInChildren<Renderer>()) {
      const Ref<Material> material = renderer->GetSharedMaterial();
      if (material && material->name == "Glow" && material->shader->name == "Player")
        isChanged += renderer->GetOwner().GetName();
    }
    EXPECT_EQ(isChanged, changed);
    hero->materialAnimationController->Reset();
  }
}

TEST_F(Skins, ShowThroughWhatHidesThem) {
  const auto shader = [&] {
    Finish();
    return Body().GetSharedMaterial()->shader->name;
  };
  MeshEquip& cloth = all.equipCloth;
  cloth.SetShelter(true);
  EXPECT_EQ(shader(), "Player_Shelter");
  // The shelter belongs to the place and not to the cloth, so it must pass on to the new one.
  all.AddEquip(301, 0, 0);
  EXPECT_EQ(shader(), "Player_Shelter");
  cloth.ChangeQuality(false);
  EXPECT_EQ(shader(), "Diffuse") << "there is none for it";
  cloth.ChangeQuality(true);
  Finish();
  cloth.SetShelter(false);
  EXPECT_EQ(shader(), "Player");
  cloth.SetShelter(true);
  // The switch must not outlast the stay of this character.
  hero->Reset();
  EXPECT_EQ(shader(), "Player") << "the next creature may be hidden";
}

TEST_F(Skins, OfWeaponsTakeAnotherShader) {
  all.AddEquip(104, 0, 0);
  Finish();
  // The null shader comes second and must leave the weapons with Glow.
  for (const Ref<Shader>& shader : {Shader::Find("Glow"), Ref<Shader>()})
    all.equipWeapon.ChangeEquipWeaponShader(shader);
  for (const char* weapon : {"EmberDagger in Model of Glow ", "FrostDagger in Model of Glow "})
    EXPECT_THAT(LookAt(*hero), testing::Contains(testing::HasSubstr(weapon)));
}

TEST_F(Skins, CostNothingWhileTheyStandOrWalk) {
  for (const int32_t record : {102, 103, 130, 701, 801, 901})
    all.AddEquip(record, record == 103, record == 103);
  ACTEventChangeMaterial change = ChangeTo(Glow);
  change.MaterialAnimationList.resize(1);
  change.MaterialAnimationList[0].ValueName = "_Power";
  // Long enough to keep the animation running through all measured frames.
  change.MaterialAnimationList[0].Duration = 1000;
  hero->materialAnimationController->PlayMaterialAnimation(change);
  Finish();
  for (const float speed : {0.0f, 2.0f}) {
    hero->actorController->Move({speed, 0, 0});
    // The first 60 frames let loads and buffers settle, so that the next 30 measure the steady
    // state.
    Step(FrameSeconds, 60);
    EXPECT_EQ(test::CountAllocations([] { Step(FrameSeconds, 30); }), 0) << speed;
  }
}
}  // namespace
}  // namespace act
