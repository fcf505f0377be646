/*
 * Shows what DataSerializer makes of sound but unusual bytes: fields in odd order, repeated,
 * packed or unknown. Numbers and texts are replaced by the last one that comes, whereas byte
 * fields, lists and sub-records build on what is there. The same rules hold inside map entries and
 * when ReadInto gets a record that is already filled. Most results are compared as text, the rest
 * by writing them out again.
 */
#include <gmock/gmock.h>

#include "platform/types/type_registry.h"
#include "proto/codec/known_types.h"
#include "proto/codec/outcomes.h"
#include "proto/codec/record_text.h"
#include "support/world_test.h"

namespace {
using namespace test;
using proto::ToText;

TEST(ReadingTest, FieldsComeInAnyOrderAndTheLastOneWins) {
  EXPECT_EQ(ReadAs<PbAddBuff>("20 F4 03 08 01 10 AC 02 08 09"),
            "{target_id: 9, buff_id: 300, remain_tick: 500}");
  EXPECT_EQ(ReadAs<PbCombatAttri>("3A 01 61 3A 01 62"), R"({name: "b"})");
  EXPECT_EQ(ReadAs<ACTActorMaterial>("0A 01 61 0A 00"), R"({MaterialPath: ""})");
}

TEST(ReadingTest, AZeroOnTheWireIsTaken) {
  // A zero, a false or an empty text on the wire counts as a value. Skipping it as if it were
  // absent would leave the field at its default.
  EXPECT_EQ(ReadAs<ACTDataVisualFX>("48 00 85 01 00 00 00 00 88 01 00 AA 01 00"),
            R"({TypeID: 0, Duration: 0, IsLoop: false, SkinSlot: ""})");
}

TEST(ReadingTest, NumbersKeepTheBitsThatFit) {
  // A negative number may come in ten bytes or in five: both end in the same low 32 bits. Higher
  // bits are cut off, so 4294967301 gives 5, and an unsigned field shows the bits of -50 as
  // 4294967246.
  EXPECT_EQ(ReadAs<PbSpellAction>("28 CE FF FF FF FF FF FF FF FF 01"), "{origin_x: -50}");
  EXPECT_EQ(ReadAs<PbSpellAction>("28 CE FF FF FF 0F"), "{origin_x: -50}");
  EXPECT_EQ(ReadAs<PbSpellAction>("28 85 80 80 80 10"), "{origin_x: 5}");
  EXPECT_EQ(ReadAs<PbSpellActionOrigin>("20 CE FF FF FF FF FF FF FF FF 01"), "{origin_x: 4294967246}");
  EXPECT_EQ(ReadAs<PbSpellDamageUnit>("10 80 80 80 80 80 20"), "{damage: 1099511627776}");
  EXPECT_EQ(ReadAs<PbAlchemyInvite>("08 FF FF FF FF FF FF FF FF FF 01"), "{dbid: 18446744073709551615}");
  EXPECT_EQ(ReadAs<GMDataFilterWordNode>("08 FF FF 03"), "{c: 65535}");
}

TEST(ReadingTest, ATextIsAnyBytes) {
  EXPECT_EQ(Rewritten<PbCombatAttri>("3A 03 FF 00 C0"), "3A 03 FF 00 C0");
  EXPECT_EQ(ReadAs<PbCombatAttri>("3A 04 00 22 5C 61"), R"({name: "\x00\x22\x5Ca"})");
}

TEST(ReadingTest, BytesAndListsGrow) {
  // A bytes field joins its pieces, "ab", "" and "c", unlike a text, where the last one wins.
  EXPECT_EQ(ReadAs<PbOtherSpellAction>("52 02 61 62 52 00 52 01 63"), R"({ex_arg: "abc"})");
  EXPECT_EQ(ReadAs<PbOtherSpellAction>("52 00"), R"({ex_arg: ""})");
  EXPECT_EQ(ReadAs<PbSpellDamageInfo>("22 02 08 07 08 01 22 00 22 02 08 05"),
            "{caster_id: 1, damages: [{target_id: 7}, {}, {target_id: 5}]}");
}

TEST(ReadingTest, ASubRecordIsReadIntoTheOneThatIsThere) {
  // The second piece adds y and must leave x alone; the empty third one changes nothing.
  EXPECT_EQ(ReadAs<ACTBullet>("6A 05 5D 00 00 80 3F 6A 05 65 00 00 00 40 6A 00"),
            "{LocationReal: {x: 1, y: 2}}");
  EXPECT_EQ(ReadAs<VornSpriteInfo>("0A 05 1D 00 00 80 3F 0A 05 25 00 00 00 40 12 00"),
            "{rect: {height: 1, width: 2}, border: {}}");
}

TEST(ReadingTest, AGivenRecordIsMergedWithTheBytes) {
  PbWorldBossInfo info{.mvp_level = 3, .level = 4, .name = "old"};
  const std::string bytes = FromHex("0A 01 61 2A 02 08 07 38 09 AA 01 01 62");
  DataSerializer::ReadInto(bytes, info);
  // The second pass doubles the bytes and the list, while level and name are just set again.
  // mvp_level is not in the bytes and keeps its 3.
  DataSerializer::ReadInto(bytes, info);
  EXPECT_EQ(ToText(info), R"({mvp_name_bytes: "aa", mvp_level: 3, )"
                          R"(mvp_item_list: [{item_id: 7}, {item_id: 7}], level: 9, name: "b"})");
}

TEST(ReadingTest, RepeatedNumbersMayComePacked) {
  // The run of 13 bytes holds 0, 300 and -1 in 1, 2 and 10 bytes. Single numbers before and after
  // it, and an empty run, add to the same list in order.
  EXPECT_EQ(ReadAs<LocalSettingData>("30 01 32 0D 00 AC 02 FF FF FF FF FF FF FF FF FF 01 32 00 10 04 30 07"),
            "{SelectedServerID: 4, CreateRoleServerList: [1, 0, 300, -1, 7]}");
  EXPECT_EQ(ReadAs<ReleaseAssetRecord>("2A 04 FF FF 03 00 28 02"), "{assetDependenceRecord: [65535, 0, 2]}");
  EXPECT_EQ(ReadAs<ACTDataActor>("DA 01 08 00 00 00 00 00 00 00 40 DD 01 00 00 00 3F"),
            "{RideScale: [0, 2, 0.5]}");
}

TEST(ReadingTest, AnEntryTakesWhatComes) {
  using Actors = proto::IdMap<ACTDataActor>;
  // Without a value the entry is null, without a key it belongs to 0.
  EXPECT_EQ(ReadAs<Actors>("0A 02 08 05 0A 02 12 00"), "[5: null, 0: {}]");
  // The value may come before the key, the later key 2 replaces 1, and the unknown field 3 is
  // skipped.
  EXPECT_EQ(ReadAs<Actors>("0A 0A 12 02 08 09 08 01 18 03 08 02"), "[2: {ID: 9}]");
  // Two values in one entry are merged: ID is replaced, BornEventsID stays and FootFxList grows.
  EXPECT_EQ(ReadAs<Actors>(Nest("0A", "12 07 08 01 40 04 C8 01 05 12 05 08 02 C8 01 06")),
            "[0: {ID: 2, BornEventsID: 4, FootFxList: [5, 6]}]");

  EXPECT_EQ(ReadAs<ResourcesInfo>("0A 03 0A 01 61 0A 08 12 01 78 0A 00 12 01 79"),
            R"({AssetName2Path: ["a": null, "": "y"]})");
  EXPECT_EQ(ReadAs<ResourcesInfo>("1A 09 12 01 78 0A 01 61 12 01 79"),
            R"({FatObjectPrebuiltDependences: ["a": ["x", "y"]]})");
}

TEST(ReadingTest, ABareMapHasItsEntriesInFieldOneAndTheContainerInTheMapsOwn) {
  const char* const hex = "0A 02 08 01 12 02 08 02 0A 02 08 03 30 04";
  // A bare map takes only field 1, so the entry in field 2 is passed over; the container finds its
  // second map there.
  EXPECT_EQ(ReadAs<proto::IdMap<ACTDataActor>>(hex), "[1: null, 3: null]");
  EXPECT_EQ(ReadAs<ACTSerializableData>(hex), "{SkillsDict: [1: null, 3: null], ActorsDict: [2: null]}");
  EXPECT_EQ(ReadAs<proto::IdMap<ACTDataActor>>(""), "[]");
}

// A field of each wire type, the last a group inside a group. The first is longer than it need be.
const std::string Unknown = "60 81 00 69 01 02 03 04 05 06 07 08 72 01 61 7D 01 02 03 04 4B 08 01 53 54 4C";

TEST(ReadingTest, AMessageKeepsUnknownFieldsBehindItsOwn) {
  // The known fields come first when written, then the unknown ones in the order they came, though
  // they were mixed before.
  EXPECT_EQ(Rewritten<PbBuff>("08 01 " + Unknown + " 10 02 18 03"), "08 01 10 02 " + Unknown + " 18 03");
  // The inner length grows from 4 to 6 because a PbBuff writes its two numbers even when they are
  // 0. Each unknown field stays with the message it was in.
  EXPECT_EQ(Rewritten<PbBuffList>("10 09 0A 04 18 03 08 01 0A 00"),
            "0A 06 08 01 10 00 18 03 0A 04 08 00 10 00 10 09");
  // A number between two known ones is unknown, too.
  EXPECT_EQ(Rewritten<PbCombatAttri>("32 01 61 3A 01 62"), "3A 01 62 32 01 61");
}

TEST(ReadingTest, OtherRecordsDropThem) {
  EXPECT_EQ(Rewritten<ACTWeaponState>("08 01 " + Unknown + " 10 01"), "08 01 10 01");
}

TEST(ReadingTest, TheExtensionObjectIsThereOnceItIsNeeded) {
  auto buff = DataSerializer::Read<PbBuff>(FromHex("08 01"));
  // With false the call only asks and creates nothing; with true it makes an empty object.
  EXPECT_EQ(buff.GetExtensionObject(false), nullptr);
  EXPECT_THAT(buff.GetExtensionObject(true), testing::Pointee(testing::IsEmpty()));

  DataSerializer::ReadInto(FromHex("18 03"), buff);
  // Bytes appended here are written out as they are, behind the known fields, so they have to be
  // whole encoded fields.
  buff.GetExtensionObject(true)->append(FromHex("20 04"));
  EXPECT_THAT(buff.GetExtensionObject(false), testing::Pointee(FromHex("18 03 20 04")));
  EXPECT_EQ(Written(buff), "08 01 10 00 18 03 20 04");
}

using AssetTypeTest = WorldTest;

TEST_F(AssetTypeTest, TravelsAsTheNameOfARegisteredClass) {
  const auto named = [](std::string_view name) { return Nest("0A", ToHex(name)); };
  const platform::TypeRegistry& types = platform::TypeRegistry::Instance();
  EXPECT_EQ(Written(AssetGroup{&types.Get("Material")}), named("Material"));
  EXPECT_EQ(Written(AssetGroup{}), "");

  // An unregistered name is no error: the type stays as it was, here unset and below Material, and
  // reading goes on.
  EXPECT_EQ(ReadAs<AssetGroup>(named("Nothing") + " 12 01 61"), R"({Objects: ["a"]})");
  EXPECT_EQ(ReadAs<AssetGroup>(named("Material") + named("Nothing")), "{AssetType: Material}");
  EXPECT_EQ(ReadAs<AssetGroup>(named(types.Get("Vector3").name)), "{}");  // no class
}
}  // namespace
