/*
 * Puts pieces on a loaded guard and compares the lines of LookAt() with what the records ask for.
 * PutOn() only starts the work, so a test calls Finish() before it looks, except where it wants
 * choices to overtake each other or expects that nothing has to load. Faults are checked through
 * TakeLog(), and references, assets and objects through TakeStock(). Several tests change records
 * or prefabs first, since a piece takes them up when it is put on.
 */
#include <fmt/ranges.h>

#include "act/equip/equip_test.h"
#include "platform/render/mesh_renderer.h"
#include "resource/pool/asset_status.h"

// How a character comes to show what the records of its clothes tell.
namespace act {
namespace {
using namespace platform;
using test::Lines;
using testing::AllOf, testing::Contains, testing::HasSubstr, testing::Not, testing::StartsWith;

using Dressing = EquipTest;

TEST_F(Dressing, ShowsTheNewestChoiceAndGivesBackAllElse) {
  WearAllOnce();
  for (const auto& [name, find, first, second, firstLook, secondLook] : Places) {
    SCOPED_TRACE(name);
    // The three stocks are nested: before the hero exists, with the bare hero, and with the first
    // piece on. Each is compared again once that state should be back, so a reference kept too
    // long shows up at its own level.
    const auto atFirst = TakeStock();
    const Ref<ACTActor> hero = Load(Guard);
    ACTEquip& part = find(*hero->equipController);
    const auto expect = [&](const char* look, const char* noLook) {
      Finish();
      EXPECT_THAT(LookAt(*hero), AllOf(Contains(StartsWith(look)), Not(Contains(StartsWith(noLook)))));
    };
    const auto expectNothing = [&] {
      Finish();
      EXPECT_THAT(LookAt(*hero),
                  AllOf(Not(Contains(StartsWith(firstLook))), Not(Contains(StartsWith(secondLook)))));
    };

    const auto bare = TakeStock();
    part.PutOn({.equipID = first});
    expect(firstLook, secondLook);
    const auto dressed = TakeStock();
    // Choosing what is already worn must not start a load.
    part.PutOn({.equipID = first});
    EXPECT_FALSE(AssetStatus::IsNeedLoadingAsset()) << "it is worn";

    // There is no Finish() between these choices, so they follow each other before the earlier
    // ones are complete. Only the last may show.
    for (const int32_t record : {second, first, second}) part.PutOn({.equipID = record});
    expect(secondLook, firstLook);
    for (const int32_t record : {first, second, first}) part.PutOn({.equipID = record});
    expect(firstLook, secondLook);
    EXPECT_EQ(TakeStock(), dressed);

    // The first piece is worn here, so this call names one that is not on.
    part.TakeOff(second);
    part.TakeOff(first);
    expectNothing();
    part.PutOn({.equipID = second});
    // An empty choice must also cancel the second piece, which was asked for just before and not
    // waited for.
    part.PutOn({});
    expectNothing();
    EXPECT_EQ(TakeStock(), bare);

    part.PutOn({.equipID = first});
    Finish();
    // The hero goes while one piece is worn and another has just been requested. The stock must
    // still fall back to what it was before loading.
    part.PutOn({.equipID = second});
    Destroy(Ref(hero->GetOwner()));
    EXPECT_EQ(TakeStock(), atFirst);
  }
}

TEST_F(Dressing, IsInTheAssetsOfItsQualityOrFlow) {
  ACTDataEquipment record;
  // The mesh follows the normal quality flag. The material follows the flow first, then the high
  // quality flag, and only then the normal quality flag.
  const auto choose = [&](int32_t flowID, bool isNormalQuality, bool isMaterialHQ) {
    return fmt::to_string(
        fmt::join(MeshEquip::GetResourcePaths(record, flowID, isNormalQuality, isMaterialHQ), " "));
  };
  record.MeshPath = "mesh";
  record.MaterialPath = "cloth";
  // Low and high quality are both asked for, but the record has no such paths yet, so the plain
  // ones stand in.
  EXPECT_EQ(choose(1, false, true), "mesh cloth");
  record.MeshPath_L = "low";
  record.MaterialPath_L = "felt";
  record.MaterialHQPath = "silk";
  record.FlowList.resize(1, {.ID = 1, .MaterialPath = "fire"});
  EXPECT_EQ(choose(0, true, false), "mesh cloth");
  EXPECT_EQ(choose(0, false, false), "low felt");
  // The two flags are independent: a low mesh can carry the high quality material.
  EXPECT_EQ(choose(0, false, true), "low silk");
  // The record has no flow 2, so the choice goes on as if none were asked for. Flow 1 below wins
  // over silk.
  EXPECT_EQ(choose(2, true, true), "mesh silk");
  EXPECT_EQ(choose(1, true, true), "mesh fire");
}

// A cloth in low quality shows no colours, but does not forget them.
TEST_F(Dressing, KeepsItsColoursUntilAnotherPieceIsPutOn) {
  const Ref<ACTActor> hero = Load(Guard);
  MeshEquip& cloth = hero->equipController->equipCloth;
  const auto expect = [&](const char* paint) {
    Finish();
    EXPECT_THAT(LookAt(*hero), Contains(AllOf(StartsWith("body"), HasSubstr(paint))));
  };
  cloth.PutOn({.equipID = 301});
  expect("Cloth of Player FFFFFF 7D2B3B B8915C 3D61A1");
  // Only the tints differ, so the piece is repainted without a load. A text that is no colour
  // gives white, FFFFFF.
  cloth.PutOn({.equipID = 301, .tints = {"FF0000", "00FF00", "no colour"}});
  EXPECT_FALSE(AssetStatus::IsNeedLoadingAsset());
  expect("Player FFFFFF FF0000 00FF00 FFFFFF");
  // An empty tint means the record's own colour, so the first two return to 7D2B3B and B8915C. The
  // low material shows none of this, and the new blue part appears only after the quality is
  // raised again.
  cloth.PutOn({.equipID = 301, .tints = {"", "", "0000FF"}});
  cloth.ChangeQuality(false);
  expect("ClothLow of Diffuse");
  cloth.ChangeQuality(true);
  expect("Player FFFFFF 7D2B3B B8915C 0000FF");
  cloth.PutOn({.equipID = 110});
  expect("Player FFFFFF 7D2B3B");
}

TEST_F(Dressing, FitsModelsThatDifferFromIts) {
  const Ref<SkinnedMeshRenderer> skin =
      Get("Equipment/Cloth/FeastCloth.prefab").As<SceneObject>()->GetInChildren<SkinnedMeshRenderer>();
  // Bones are matched by name. This renames one in the prefab itself, before the cloth is put on,
  // and as the guard has no "tail", the second bone stays empty.
  skin->bones[1]->GetOwner().SetName("tail");
  const Ref<ACTActor> hero = Load(Guard);
  MeshEquip& cloth = hero->equipController->equipCloth;
  cloth.PutOn({.equipID = 110});
  Finish();
  EXPECT_THAT(LookAt(*hero),
              Contains(StartsWith("body: FeastCloth along bone_root none bone_root/bone_spine/arm_left ")))
      << "the others still move their own parts";

  // With its renderer gone from the prefab, the piece has nothing to draw when the change of
  // quality builds it again. That costs one line in the log and leaves the body bare.
  DestroyNow(skin);
  cloth.ChangeQuality(false);
  Finish();
  EXPECT_THAT(LookAt(*hero), Not(Contains(StartsWith("body"))));
  EXPECT_THAT(TakeLog(), Lines("中没有找到:FeastCloth"));
}

using Record = ACTDataEquipment;
using Text = foundation::NullableText;

// These pick the field that a case spoils. They return a reference, so that the assignment lands
// in the record, and capture nothing, so that they convert to the function pointer in the table.
constexpr auto Mesh = [](Record& record) -> Text& { return record.MeshPath; };
constexpr auto Paint = [](Record& record) -> Text& { return record.MaterialPath; };
constexpr auto Prefab = [](Record& record) -> Text& { return record.PrefabPath; };
constexpr auto Slot = [](Record& record) -> Text& { return record.Slot; };
// Needs a record with at least one particle entry that has a prefab; the table uses it with copies
// of 103.
constexpr auto Particles = [](Record& record) -> Text& {
  return record.ParticleList[0].PrefabList[0].PrefabPath;
};
constexpr auto Flow = [](Record& record) -> Text& { return record.FlowList[0].MaterialPath; };

// A record with one fault costs one line in the log. If an asset is unknown, the pool adds a line.
TEST_F(Dressing, GoesOnWithoutWhatIsWrong) {
  constexpr const char* Nowhere = "Assets/Resources/Nowhere.prefab";
  constexpr const char* Glow = "Assets/Resources/Characters/Glow.mat";
  constexpr const char* Sword = "Assets/Resources/Equipment/Weapon/Sword.prefab";
  const struct {
    int32_t like;
    Text& (*text)(Record& record);
    const char* wrong;
    // Parts of the expected log lines, in order. The log must hold exactly as many lines as are
    // listed.
    std::vector<const char*> lines;
    const char* look = nullptr;  // what is seen; null if the piece is not worn
  } cases[] = {
      {110, Mesh, Nowhere, {"Nowhere", "装备加载出错 9000 MeshPath:Nowhere.prefab"}},
      {110, Mesh, Glow, {"装备加载出错 9000 MeshPath:"}},
      {110, Mesh, Sword, {"Sword.prefab 中没有找到:Sword"}},
      {110, Mesh, "", {"ACTDataEquipment Data error:9000"}},
      {110, Paint, Nowhere, {"Nowhere", "装备加载出错 9000 MaterialPath:Nowhere.prefab"}},
      {110, Paint, Sword, {"装备加载出错 9000 MaterialPath:"}},
      {103, Prefab, Nowhere, {"Nowhere", "装备加载出错 9000 PrefabPath:Nowhere.prefab"}},
      {104, Prefab, Glow, {"装备加载出错 9000 PrefabPath:"}, "FrostDagger(Clone)"},
      {103, Slot, "", {"WeaponData Error in 9000"}},
      {103, Particles, Glow, {"装备加载出错 9000 PrefabPath:"}, "Sword(Clone)"},
      {103, Flow, "", {"ACTDataEquipFlow Data error:1"}, "Sword(Clone)"},
      {103, Flow, Sword, {"装备流光加载出错，装备9000 流光1 MaterialPath:"}, "Sword(Clone)"},
      {701, Slot, "tail", {}},  // not every model has all bones
  };
  const Ref<ACTActor> hero = Load(Guard);
  ACTEquipController& all = *hero->equipController;
  for (const auto& [like, text, wrong, lines, look] : cases) {
    SCOPED_TRACE(testing::PrintToString(lines));
    // The record 9000 is copied afresh for each case, so no fault is carried over from the one
    // before.
    text(MakeRecord(9000, like)) = wrong;
    // The helmet gives `before` something to show, so a failed piece is also caught if it disturbs
    // what is worn.
    all.AddEquip(102, 0, 0);
    Finish();
    const std::vector<std::string> before = LookAt(*hero);
    // The comparisons become 0 or 1: only copies of 103 are put on with particle 1 and flow 1,
    // which their cases spoil.
    all.AddEquip(9000, like == 103, like == 103);
    Finish();
    std::vector<testing::Matcher<std::string>> expected;
    for (const char* line : lines) expected.push_back(HasSubstr(line));
    EXPECT_THAT(TakeLog(), testing::ElementsAreArray(expected));
    if (look) {
      EXPECT_THAT(LookAt(*hero), Contains(HasSubstr(look)));
    } else {
      EXPECT_EQ(LookAt(*hero), before);
    }
    for (const int32_t record : {9000, 102}) all.RemoveEquip(record);
  }
}

TEST_F(Dressing, TakesTheDefaultForAnUnknownRecord) {
  const Ref<ACTActor> hero = Load(Guard);
  MeshEquip& cloth = hero->equipController->equipCloth;
  // No default is set yet, so this logs twice, for 9999 and for the default 0. After the next line
  // the same choice logs once and shows the default cloth.
  cloth.PutOn({.equipID = 9999});
  cloth.defaultEquipID = 110;
  cloth.PutOn({.equipID = 9999});
  Finish();
  EXPECT_THAT(LookAt(*hero), Contains(StartsWith("body: FeastCloth")));
  EXPECT_THAT(TakeLog(),
              Lines("equipID Error (装备模型ID不存在)：9999", "default equipID Error (装备模型ID不存在)：0",
                    "equipID Error (装备模型ID不存在)：9999"));

  // A piece of the wrong type is worn all the same, and one without the particles and the flow that were
  // asked for.
  for (int i = 0; i < 2; ++i)
    hero->equipController->equipDeputyWeapon.PutOn({.equipID = 901, .particleID = 7, .flowID = 7});
  Finish();
  EXPECT_THAT(LookAt(*hero), Contains(HasSubstr("FeatherWing(Clone): ")));
  EXPECT_THAT(TakeLog(),
              Lines("equipID is not a Weapon:901", "装备ID901的粒子ID7不存在", "装备ID901的流光ID7不存在"));
}

TEST_F(Dressing, CopiesWhatIsSavedOfAComponent) {
  const Ref<SceneObject> object = SceneObject::Create("rack");
  const Ref<TrailRenderer> trail = object->Add<TrailRenderer>(), copy = object->Add<TrailRenderer>();
  trail->width = 7;
  EXPECT_EQ(MeshEquip::GetCopyOf(*copy, *trail), copy);
  EXPECT_EQ(copy->width, 7);
  // The target is of another type than the source, so nothing is copied and the result is empty.
  EXPECT_FALSE(MeshEquip::GetCopyOf(*object->Add<MeshRenderer>(), *trail));
}
}  // namespace
}  // namespace act
