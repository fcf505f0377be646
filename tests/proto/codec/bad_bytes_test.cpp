/*
 * Feeds damaged bytes to DataSerializer and pins down the exact error for each kind of fault.
 * Tables of cases go through ExpectErrors, which also checks that the next read is unaffected.
 * Further tests limit the memory that reading may take, and the last ones mutate sound bytes at
 * random and demand that whatever can still be read can be written and settles to a stable form.
 */
#include <gmock/gmock.h>

#include "platform/types/type_registry.h"
#include "proto/codec/known_types.h"
#include "proto/codec/outcomes.h"
#include "proto/codec/record_text.h"
#include "support/allocations.h"
#include "support/mutator.h"
#include "support/world_test.h"

namespace {
using namespace test;
using proto::IdMap;

// The type is known only at run time, as ReadAny wants it. The message is compared as a whole, so
// it must name the innermost record and the field at fault.
struct BadCase {
  const std::type_info& type;
  std::string hex;
  std::string error;
};

void ExpectErrors(std::initializer_list<BadCase> cases) {
  for (const BadCase& bad : cases) {
    EXPECT_THAT([&] { DataSerializer::ReadAny(FromHex(bad.hex), bad.type); },
                testing::ThrowsMessage<proto::Error>(testing::StrEq(bad.error)))
        << bad.hex;
    // A sound message straight after the refusal shows that the failed read left no state behind,
    // such as a nesting depth or a half-filled record.
    EXPECT_EQ(ReadAs<PbBuffList>("0A 02 08 07"), "{buffList: [{buff_id: 7}]}") << "after " << bad.hex;
  }
}

std::string Repeat(std::string_view text, int count) {
  std::string all;
  while (count-- > 0) all += text;
  return all;
}

TEST(BadBytesTest, TheyEndTooEarly) {
  const std::string early = ": the bytes end inside a field";
  // In "08 01 10" the header of remain_tick has come but no value, so the field is named. In "08
  // 01 80" the header itself is cut, so only the record can be. In "0A 02 08 AC 10 01" the inner
  // message is just 08 AC; its unfinished number must not go on into the 10 behind it.
  ExpectErrors({
      {typeid(PbBuff), "08 01 10", "PbBuff, field remain_tick" + early},
      {typeid(PbBuff), "08 AC", "PbBuff, field buff_id" + early},
      {typeid(PbBuff), "08 01 80", "PbBuff" + early},
      {typeid(PbBuff), "1A 02 61", "PbBuff, field 3" + early},
      {typeid(PbBuff), "1B 08 01", "PbBuff, field 3" + early},
      {typeid(ACTVector2), "5D 00 00 80", "ACTVector2, field x" + early},
      {typeid(PbCombatAttri), "3A 03 61 62", "PbCombatAttri, field name" + early},
      {typeid(PbBuffList), "0A 03 08 01", "PbBuffList, field buffList" + early},
      // What follows an inner message or a packed run is not theirs.
      {typeid(PbBuffList), "0A 02 08 AC 10 01", "PbBuff, field buff_id" + early},
      {typeid(ACTDataActor), "CA 01 01 AC 08 01", "ACTDataActor, field FootFxList" + early},
      {typeid(ACTDataActor), "DA 01 02 00 00 08 01", "ACTDataActor, field RideScale" + early},
  });
}

TEST(BadBytesTest, AHeaderIsNone) {
  // A header is the field number times 8 plus the wire type. 00 has field number 0, 1E is field 3
  // with the undefined type 6, 0C ends a group that was never opened, and 24 ends group 4 while
  // group 3 is open.
  ExpectErrors({
      {typeid(PbBuff), "08 01 00 00", "PbBuff: malformed field header"},
      {typeid(PbBuff), "1E", "PbBuff: malformed field header"},
      {typeid(PbBuff), "0C", "PbBuff: end of a group that is not open"},
      {typeid(PbBuff), "1B 24", "PbBuff, field 3: end of a group that is not open"},
  });
}

TEST(BadBytesTest, TheWireTypeDoesNotSuit) {
  const std::string wrong = ": unexpected wire type";
  // The field numbers are right and only the low three bits of the header are not: 15 is field 2
  // as four fixed bytes where a varint belongs, and 58 is field 11 as a varint where a float (5D)
  // belongs.
  ExpectErrors({
      {typeid(PbAttri), "15 01 00 00 00", "PbAttri, field attri_value" + wrong},
      {typeid(PbBuffHpChange), "11 01 00 00 00 00 00 00 00", "PbBuffHpChange, field hp_change" + wrong},
      {typeid(PbBuff), "0A 01 07", "PbBuff, field buff_id" + wrong},  // only a list may be packed
      {typeid(FatObject), "0D 01 00 00 00", "FatObject, field ObjectType" + wrong},
      {typeid(ACTVector2), "58 01", "ACTVector2, field x" + wrong},
      {typeid(ACTVector2), "59 00 00 00 00 00 00 F0 3F", "ACTVector2, field x" + wrong},
      {typeid(ACTDataActor), "D8 01 01", "ACTDataActor, field RideScale" + wrong},
      {typeid(PbCombatAttri), "38 00", "PbCombatAttri, field name" + wrong},
      {typeid(IdMap<ACTDataSkill>), "08 00", "map of ACTDataSkill, field 1" + wrong},
      // A group is no message.
      {typeid(PbBuffList), "0B 08 01 0C", "PbBuffList, field buffList" + wrong},
      {typeid(ACTDataSkill), "D3 01 D4 01", "ACTDataSkill, field CameraAnimationList" + wrong},
      {typeid(ACTEventBase), "B3 06 B4 06", "ACTEventBase, field 102" + wrong},
  });
}

TEST(BadBytesTest, AValueIsOutOfRange) {
  // Ranges are checked on the full 64-bit number, before it is narrowed. "81 80 80 80 10" is
  // 4294967297, which cut to 32 bits would pass as 1. In the ten-byte number the last byte may
  // only add bit 63, so 02 is too much. The last case lies inside a map's value, and its message
  // starts with the entry's key.
  ExpectErrors({
      {typeid(ACTWeaponState), "10 02", "ACTWeaponState, field IsTrigger: 2 is more than 1"},
      {typeid(ACTWeaponState), "10 81 80 80 80 10",
       "ACTWeaponState, field IsTrigger: 4294967297 is more than 1"},
      {typeid(GMDataFilterWordNode), "08 80 80 04",
       "GMDataFilterWordNode, field c: 65536 is more than 65535"},
      {typeid(ReleaseAssetRecord), "2A 03 80 80 04",
       "ReleaseAssetRecord, field assetDependenceRecord: 65536 is more than 65535"},
      {typeid(PbBuff), "08 FF FF FF FF FF FF FF FF FF 02", "PbBuff, field buff_id: number beyond 64 bits"},
      {typeid(ACTDataEquipment), "10 00",
       "ACTDataEquipment, field EquipType: 0 is no member of ACTEquipmentType"},
      {typeid(ACTDataEquipment), "98 01 14",
       "ACTDataEquipment, field FaceAnimationType: 20 is no member of FaceAnimType"},
      {typeid(ACTEventBase), "10 FF FF FF FF FF FF FF FF FF 01",
       "ACTEventBase, field EventFXType: -1 is no member of EventType"},
      {typeid(IdMap<ACTDataSkill>), Nest("0A", "08 07" + Nest("12", Nest("5A", "EA 06 03 90 01 0B"))),
       "key 7: ACTEventVisualFX, field LocationType: 11 is no member of ACTVFXLocationType"},
  });
}

TEST(BadBytesTest, AKeyComesTwiceOrNotAtAll) {
  // An entry without a number key has the key 0, so "0A 00" and a later "0A 02 08 00" collide,
  // even with an entry of the other map between them. A text key has no such default, and its
  // absence is an error.
  ExpectErrors({
      {typeid(IdMap<ACTDataActor>), "0A 02 08 05 0A 02 08 06 0A 02 08 05",
       "map of ACTDataActor, field 1: the key 5 is there already"},
      {typeid(ACTSerializableData), "0A 00 12 00 0A 02 08 00",
       "ACTSerializableData, field SkillsDict: the key 0 is there already"},
      {typeid(ResourcesInfo), "0A 03 0A 01 61 0A 03 0A 01 61",
       R"(ResourcesInfo, field AssetName2Path: the key "a" is there already)"},
      {typeid(ResourcesInfo), "0A 03 12 01 61", "ResourcesInfo, field AssetName2Path: an entry has no key"},
  });
}

TEST(BadBytesTest, NestingEndsAtAHundred) {
  // Wraps the bytes in field 3, the child nodes, once for each level.
  const auto inNodes = [](int depth, std::string hex = "") {
    while (depth-- > 0) hex = Nest("1A", hex);
    return hex;
  };
  // Opens field 4 as a group that many times and closes it as often. The trip through bytes brings
  // the hex into the spacing that Rewritten gives.
  const auto groups = [](int depth) { return ToHex(FromHex(Repeat("23", depth) + Repeat("24", depth))); };
  // Two chains of 100 side by side pass, so the depth must go down again when a message ends; a
  // mere count of messages would reach 200.
  EXPECT_EQ(Rewritten<GMDataFilterWordNode>(inNodes(100) + inNodes(100)), inNodes(100) + " " + inNodes(100));
  EXPECT_EQ(Rewritten<PbBuffList>(groups(100)), groups(100));

  const std::string deep = ": messages nested too deeply";
  // Messages and unknown groups share one count: 50 nodes around 51 groups make 101 levels, though
  // neither kind exceeds the limit alone.
  ExpectErrors({
      {typeid(GMDataFilterWordNode), inNodes(101), "GMDataFilterWordNode, field nodes" + deep},
      {typeid(PbBuffList), groups(101), "PbBuffList, field 4" + deep},
      {typeid(GMDataFilterWordNode), inNodes(50, groups(51)), "GMDataFilterWordNode, field 4" + deep},
  });
}

TEST(BadBytesTest, WhatWasReadBeforeTheFaultStays) {
  ACTDataEquipment equipment;
  // ReadInto fills the caller's record directly and does not roll back, so after an exception the
  // record may be partly changed.
  EXPECT_THROW(DataSerializer::ReadInto(FromHex("08 05 10 02 70 01"), equipment), proto::Error);
  EXPECT_EQ(proto::ToText(equipment), "{ID: 5}");

  ReleaseAssetRecord assets;
  // 7 is stored before 65536 is refused, and the refused number adds no element.
  EXPECT_THROW(DataSerializer::ReadInto(FromHex("28 07 28 80 80 04"), assets), proto::Error);
  EXPECT_EQ(proto::ToText(assets), "{assetDependenceRecord: [7]}");
}

class ReadingMemoryTest : public testing::Test {
 protected:
  ReadingMemoryTest() { DataSerializer::GetKeyImpl(typeid(PbBuff)); }  // the first call makes the table
};

TEST_F(ReadingMemoryTest, ALengthIsNotBelieved) {
  // A text, a list of records, packed numbers, packed floats and an unknown field, each of 256 MB.
  for (const std::string header : {"12", "A2 01", "CA 01", "DA 01", "FA 01"}) {
    // The length bytes 80 80 80 80 01 mean 1 shifted left by 28, or 268435456, while only four
    // bytes follow.
    const std::string hex = header + " 80 80 80 80 01 00 00 00 00";
    std::string outcome;
    // The length has to be compared with the bytes left before room is made for it; reserving
    // first would show up here as one huge allocation.
    EXPECT_LT(LargestAllocation([&] { outcome = ReadAs<ACTDataActor>(hex); }), 1000u) << header;
    EXPECT_THAT(outcome, testing::EndsWith("the bytes end inside a field"));
  }
}

TEST_F(ReadingMemoryTest, RunsThatAlternateAreNotCopiedEachTime) {
  const std::pair<const std::type_info&, const char*> cases[] = {
      {typeid(PbWorldBossInfo), "2A 00 4A 00 0A 01 61 60 01"},  // two lists, bytes and unknown fields
      {typeid(ReleaseAssetRecord), "12 02 01 02 2A 02 03 04"},  // packed
  };
  for (const auto& [type, hex] : cases) {
    const std::string bytes = Repeat(FromHex(hex), 5000);
    // Each of the 5000 rounds returns to every list or text. Growing to the exact size each time
    // would take thousands of allocations; staying below 100 needs capacity that grows in
    // proportion.
    EXPECT_LT(CountAllocations([&] { DataSerializer::ReadAny(bytes, type); }), 100u) << hex;
  }
}

class MutatedBytesTest : public WorldTest {
 protected:
  // Whatever is read can be written. The first writing may lose zeros; from then on nothing changes.
  template <class T> static void Hunt(const T& sample) {
    const std::string sound = DataSerializer::Write(sample);
    Mutator mutator(1);
    int readCount = 0;
    for (int round = 0; round < MutationRounds(); ++round) {
      const std::string bytes = mutator.Mutate(sound);
      const std::vector<char> exact(bytes.begin(), bytes.end());  // so that a sanitizer sees one byte too far
      T value;
      // Only the codec's own error counts as a refusal. Another exception leaves the function and
      // fails the test, as does one from the writing below, which stands outside the try on
      // purpose.
      try {
        DataSerializer::ReadInto({exact.data(), exact.size()}, value);
      } catch (const proto::Error&) {
        continue;
      }
      ++readCount;
      // Writes, reads and writes once more, so that zeros and the order of fields have settled
      // before the comparison.
      const std::string settled =
          DataSerializer::Write(DataSerializer::Read<T>(DataSerializer::Write(value)));
      ASSERT_EQ(DataSerializer::Write(DataSerializer::Read<T>(settled)), settled) << ToHex(bytes);
    }
    // Without a single readable mutant the loop would have checked nothing and still passed.
    EXPECT_GT(readCount, 0);
  }
};

TEST_F(MutatedBytesTest, Messages) {
  Hunt(PbSpellDamageInfo{.caster_id = 1, .damages = {{.damage = -500}, {.userdata2 = 300}}, .ent_x = 70000});
  // The unknown bytes are a whole group, field 12 holding a number and a fixed 32-bit field, so
  // mutations can also break the matching of group starts and ends.
  Hunt(PbWorldBossInfo{.extensionObject = FromHex("63 08 01 6D 01 02 03 04 64"),
                       .mvp_name_bytes = "bytes",
                       .item_list = {{.item_id = 7}},
                       .name = "text"});
}

TEST_F(MutatedBytesTest, ActionFiles) {
  const auto skill = std::make_shared<ACTDataSkill>();
  proto::ForEachField<ACTDataSkill>([&](auto field) {
    auto& list = (*skill).*field.member;
    if constexpr (requires { list.front(); }) {
      // Strips the pointer and the reference from the element type, so each list gets an event of
      // the class it declares. The indexing by [0] below relies on this.
      list.push_back(std::make_shared<std::remove_reference_t<decltype(*list.front())>>());
    }
  });
  skill->PostEffectFXList[0]->StartFloatArray = {0, 1};
  skill->BeHitChangeMaterialList[0]->MaterialAnimationList.emplace_back();
  // The null skill puts an entry without a value among the bytes to be mutated.
  Hunt(IdMap<ACTDataSkill>{{1, skill}, {2, nullptr}});

  const auto actor = std::make_shared<ACTDataActor>();
  actor->bornSound.emplace();
  actor->FootTransList = {"foot"};
  actor->FootFxList = {1, -1};
  Hunt(IdMap<ACTDataActor>{{1, actor}});
}

TEST_F(MutatedBytesTest, ResourceRecords) {
  const AssetGroup group{&platform::TypeRegistry::Instance().Get("Material"), {"skin"}};
  const VornTextureInfo texture{.sprites = {{"e", VornSpriteInfo{.rect = VornUIRect{1, 2}}}}};
  Hunt(ResourcesInfo{.AssetName2Path = {{"a", "path"}, {"b", nullptr}},
                     .FatObjects = {{"c", FatObject{FatObjectType::UIPrefab, {group}}}},
                     .FatObjectPrebuiltDependences = {{"c", {"a", "b"}}},
                     .VornTextureInfos = {{"d", texture}}});

  GMDataFilterWord words;
  // emplace_back returns the new node, so the chain goes two levels down and only the innermost
  // node gets the character.
  words.rootNode.nodes.emplace_back().nodes.emplace_back().c = u'坏';
  Hunt(words);
}
}  // namespace
