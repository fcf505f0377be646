/*
 * Pins down the exact bytes that records are written as, from single numbers up to maps and nested
 * messages. The tests build a record and compare its bytes as hex text, or an error text if the
 * record is refused. Together they settle when a field may be missing, which depends on whether it
 * is required, on its type and on whether it is an element of a list.
 */
#include <gmock/gmock.h>

#include <limits>

#include "proto/codec/known_types.h"
#include "proto/codec/outcomes.h"

namespace {
using namespace test;

TEST(WritingTest, ARequiredZeroIsWrittenAndAnOptionalOneIsNot) {
  EXPECT_EQ(Written(PbSpellSelfCastSpellResp{.spell_id = 300}), "08 00 10 AC 02 18 00");
  EXPECT_EQ(Written(PbBuffHpChange{.target_id = 7}), "08 07 10 00");
  EXPECT_EQ(Written(PbSpellAction{}), "");
  // The rule holds inside elements too: the empty unit still writes its required target_id as 08
  // 00, but no damage.
  EXPECT_EQ(Written(PbSpellDamageInfo{.damages = {{.target_id = 7, .damage = 500}, {}}}),
            "08 00 10 00 18 00 22 05 08 07 10 F4 03 22 02 08 00");
}

TEST(WritingTest, NumbersKeepTheirWidthAndSign) {
  // A negative number is widened to 64 bits, so -50 takes ten bytes where 500 takes two.
  EXPECT_EQ(Written(PbSpellAction{.spell_id = 300, .origin_x = -50, .fire_delay_time = 500}),
            "10 AC 02 28 CE FF FF FF FF FF FF FF FF 01 80 01 F4 03");
  EXPECT_EQ(Written(PbSpellAction{.caster_id = UINT32_MAX}), "08 FF FF FF FF 0F");
  EXPECT_EQ(Written(PbSpellDamageUnit{.damage = -500}), "08 00 10 8C FC FF FF FF FF FF FF FF 01");
  // A byte carries seven bits: five bytes of zeros cover 35 of the 40, and the sixth holds 1 << 5
  // = 0x20.
  EXPECT_EQ(Written(PbSpellDamageUnit{.damage = int64_t{1} << 40}), "08 00 10 80 80 80 80 80 20");
  EXPECT_EQ(Written(PbAlchemyInvite{.dbid = uint64_t{1} << 63}), "08 80 80 80 80 80 80 80 80 80 01 10 00");
  EXPECT_EQ(Written(ACTWeaponState{.TrailEmit = true}), "18 01");

  GMDataFilterWordNode node;
  node.c = 0xFFFF;
  EXPECT_EQ(Written(node), "08 FF FF 03");
}

TEST(WritingTest, AFloatIsLeftOutIfItEqualsZero) {
  EXPECT_EQ(Written(ACTVector3{0, -0.0f, 2}), "6D 00 00 00 40");
  // NaN equals nothing, not even zero, so it is written, while -0.0f above equals zero and is not.
  EXPECT_EQ(Written(ACTVector2{std::numeric_limits<float>::quiet_NaN()}), "5D 00 00 C0 7F");
}

TEST(WritingTest, ZeroIsLeftOutWhateverTheDefault) {
  ACTDataVisualFX effect;
  EXPECT_EQ(Written(effect), "48 8F 4E 85 01 00 00 80 BF 88 01 01 9A 01 00 AA 01 04 62 6F 64 79 BA 01 00");

  // These zeros replace defaults such as 9999 (8F 4E) and -1, and leave no trace in the bytes.
  effect.TypeID = 0;
  effect.Duration = 0;
  effect.IsLoop = false;
  effect.SkinSlot = nullptr;
  EXPECT_EQ(Written(effect), "9A 01 00 BA 01 00");  // the two vectors stay, though they are zero
}

TEST(WritingTest, EmptyIsNotAbsentButForTheTextsOfMessages) {
  EXPECT_EQ(Written(LocalSettingData{}), "0A 00 1A 00 22 00");
  // An empty text that is present takes a header and the length 0. The name of PbCombatAttri below
  // drops out when it is empty.
  EXPECT_EQ(Written(PbOtherSpellAction{.ex_arg = ""}), "52 00");
  EXPECT_EQ(Written(PbCombatAttri{}), "");
  EXPECT_EQ(Written(PbCombatAttri{.name = "ab"}), "3A 02 61 62");
  EXPECT_EQ(Written(VornSpriteInfo{}), "");
  EXPECT_EQ(Written(VornSpriteInfo{.rect = VornUIRect()}), "0A 00");
}

TEST(WritingTest, EachElementIsAFieldAndNoneIsLeftOut) {
  ReleaseAssetRecord assets;
  assets.assetBundleNameRecord = {"", "a"};
  assets.assetBundleMemoryRecord = {0, -1};
  assets.assetDependenceRecord = {0, 65535};
  EXPECT_EQ(Written(assets), "0A 00 0A 01 61 10 00 10 FF FF FF FF FF FF FF FF FF 01 28 00 28 FF FF 03");
  EXPECT_EQ(Written(ACTAnimationCurve{{{}, {.tangentMode = 1}}}), "5A 00 5A 02 28 01");
  EXPECT_EQ(Written(ACTAnimationCurve{}), "");

  ACTEventPostEffectFX effect;
  effect.StartFloatArray = {0, 2};
  // The leading 58 01 is another field that starts as 1. Leaving out the zero would move the 2 to
  // the first place.
  EXPECT_EQ(Written(effect), "58 01 65 00 00 00 00 65 00 00 00 40");
}

TEST(WritingTest, ALengthBeyondOneByteMovesWhatIsInside) {
  const std::string name(200, 'a');
  // The name takes 1 + 2 + 200 = 203 bytes, so the length of the element, CB 01, needs two bytes
  // as well.
  EXPECT_EQ(Written(PbCombatAttriList{.combatAttriList = {{.name = name}, {}}}),
            "0A CB 01 3A C8 01 " + ToHex(name) + " 0A 00");
}

TEST(WritingTest, AnEnumerationIsCheckedUnlessItIsZero) {
  EXPECT_EQ(Written(FatObject{}), "");
  EXPECT_EQ(Written(FatObject{FatObjectType::RuntimeAnimationControllerAsset}), "08 06");
  EXPECT_EQ(Written(FatObject{FatObjectType{7}}),
            "error: FatObject, field ObjectType: 7 is no member of FatObjectType");
  // The key is put in front of the message, so the bad entry of a map can be found.
  EXPECT_EQ(Written(ResourcesInfo{.FatObjects = {{"a", FatObject{FatObjectType{-1}}}}}),
            R"(error: key "a": FatObject, field ObjectType: -1 is no member of FatObjectType)");
}

TEST(WritingTest, AnEntryAlwaysHasItsKeyAndKeepsItsPlace) {
  const auto effect = std::make_shared<ACTDataEquipmentFX>();
  effect->TypeID = 3;
  const proto::IdMap<ACTDataEquipmentFX> map{{5, nullptr}, {0, effect}};
  // The null value leaves just the key 5, and the key 0 is written although it is zero. The
  // entries are not sorted: 5 stays before 0.
  EXPECT_EQ(Written(map), "0A 02 08 05 0A 06 08 00 12 02 30 03");
  EXPECT_EQ(Written(ACTSerializableData{.EquipmentFXDict = map}), "2A 02 08 05 2A 06 08 00 12 02 30 03");
  EXPECT_EQ(Written(ACTSerializableData{}), "");

  EXPECT_EQ(Written(ResourcesInfo{.AssetName2Path = {{"a", ""}, {"", nullptr}}}),
            "0A 05 0A 01 61 12 00 0A 02 0A 00");
  // The texts of one key repeat field 2 within its entry, and an empty list leaves the key alone.
  EXPECT_EQ(Written(ResourcesInfo{.FatObjectPrebuiltDependences = {{"a", {"x", "y"}}, {"b", {}}}}),
            "1A 09 0A 01 61 12 01 78 12 01 79 1A 03 0A 01 62");
}

TEST(WritingTest, AppendsToWhatTheWriterHolds) {
  platform::wire::Writer out;
  out.Message(9, [&] { DataSerializer::Write(PbBuff{.buff_id = 7}, out); });
  DataSerializer::Write(PbAlchemyAssistCnt{.cnt = 2}, out);
  EXPECT_EQ(ToHex(out.GetBytes()), "4A 04 08 07 10 00 08 02");
}
}  // namespace
