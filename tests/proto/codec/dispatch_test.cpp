/*
 * Tests the part of DataSerializer that works on types known only at run time. GetKeyImpl turns a
 * type into a number, and Serialize and Deserialize take that number together with an AnyRecord
 * and choose the class by it. Records, map entries and enumerations pass the same way, but a value
 * whose class does not suit the key is refused before anything is read or written.
 */
#include <gmock/gmock.h>

#include "proto/codec/known_types.h"
#include "proto/codec/outcomes.h"
#include "proto/codec/record_text.h"

namespace {
using namespace test;
using platform::wire::Reader, platform::wire::Writer;
using proto::AnyRecord, proto::ToText;
using testing::HasSubstr;

using SkillEntry = proto::MapEntry<proto::IdMap<ACTDataSkill>>;
using TextsEntry = proto::MapEntry<proto::TextMap<std::vector<std::string>>>;

// Gives the bare contents, without a header or length around them, or the text of the error.
std::string Serialized(int key, const AnyRecord& value) {
  return Outcome([&] {
    Writer out;
    DataSerializer::Serialize(key, value, out);
    return ToHex(out.GetBytes());
  });
}

template <class T> std::string Deserialized(int key, std::string_view hex, const AnyRecord& given = {}) {
  return Outcome([&] {
    const std::string bytes = FromHex(hex);
    Reader in(bytes);
    // For an enumeration Deserialize reads just the value, so its header must be consumed first; a
    // record reads its own headers.
    if (std::is_enum_v<T>) in.Next();
    return ToText(DataSerializer::Deserialize(key, given, in).As<T>());
  });
}

TEST(DispatchTest, TypesHaveTheirKeys) {
  // The numbers are spelled out so that a reordering of the types is noticed. A map has no key,
  // only its entry has one, and -1 stands for no key.
  const std::pair<const std::type_info&, int> cases[] = {
      {typeid(ACTEventGhostShadow), 31},
      {typeid(ACTActorMaterial), 16},
      {typeid(ACTBeHitSound), 20},
      {typeid(ACTEventPostEffectFX), 34},
      {typeid(ACTHitSound), 35},
      {typeid(PbAddBuff), 45},
      {typeid(AssetGroup), 85},
      {typeid(ACTPlaySoundType), 98},
      {typeid(SkillEntry), 110},
      {typeid(FatObjectType), 115},
      {typeid(TextsEntry), 119},
      {typeid(SkillEntry::Map), -1},
      {typeid(int), -1},
  };
  for (const auto& [type, key] : cases) EXPECT_EQ(DataSerializer::GetKeyImpl(type), key) << type.name();
}

TEST(DispatchTest, NoBytesAreANewRecordOfEachType) {
  for (int key = 0; key <= 120; ++key) {
    if ((key >= 98 && key <= 109) || key == 115) continue;  // enumerations
    SCOPED_TRACE(key);
    Reader in("");
    const AnyRecord record = DataSerializer::Deserialize(key, {}, in);
    ASSERT_TRUE(record);
    // Keys below 16 stand for parts of an event, and the records they give answer with 31, the key
    // of the whole event family.
    EXPECT_EQ(DataSerializer::GetKeyImpl(record.GetType()), key < 16 ? 31 : key);
    EXPECT_EQ(DataSerializer::ReadAny("", record.GetType()).GetType(), record.GetType());
    EXPECT_THAT(Serialized(key, record), Not(HasSubstr("error")));
  }
}

TEST(DispatchTest, TheFirstKeysStandForThePartOfAnEvent) {
  const auto event = std::make_shared<ACTEventBeHitChangeMaterial>();
  event->DelayTriggerTime = 2;
  event->MaterialID = 4;
  // Each level of the class wraps the one below it. Key 14 writes DelayTriggerTime alone, 6 bytes.
  // Key 13 puts these into field 301 (EA 12) and adds MaterialID. Key 31 puts those 11 bytes into
  // field 114 (92 07) and adds the fields of ACTEventBase, where 10 12 is the event type 18.
  EXPECT_EQ(Serialized(14, event), "AD 01 00 00 00 40");
  EXPECT_EQ(Serialized(13, event), "EA 12 06 AD 01 00 00 00 40 58 04");
  EXPECT_EQ(Serialized(31, event), "92 07 0B EA 12 06 AD 01 00 00 00 40 58 04 08 01 10 12");

  EXPECT_EQ(Deserialized<ACTEventBase>(0, "20 03 58 05"), "ACTEventAnimationFX{ActionID: 5}");
  EXPECT_EQ(Deserialized<ACTEventBase>(13, "EA 12 00 58 05"), "ACTEventBeHitChangeMaterial{MaterialID: 5}");
  // The given event is filled further: MaterialID goes from 4 to 5, and the delay that is not in
  // the bytes stays 2.
  EXPECT_EQ(Deserialized<ACTEventBase>(13, "58 05", event),
            "ACTEventBeHitChangeMaterial{MaterialID: 5, DelayTriggerTime: 2}");
}

TEST(DispatchTest, AGivenRecordIsFilledAndAGivenEntryIsCopied) {
  const auto buff = std::make_shared<PbBuff>(PbBuff{.buff_id = 7});
  EXPECT_EQ(Deserialized<PbBuff>(52, "10 02", buff), "{buff_id: 7, remain_tick: 2}");
  // The caller's own object has changed, not just the result.
  EXPECT_EQ(buff->remain_tick, 2u);

  const auto entry = std::make_shared<TextsEntry>(TextsEntry{"a", {"x"}});
  EXPECT_EQ(Deserialized<TextsEntry>(119, "12 01 79", entry), R"({key: "a", value: ["x", "y"]})");
  // The given entry still holds only "x", so the "y" went into a copy.
  EXPECT_EQ(Serialized(119, entry), "0A 01 61 12 01 78");
}

TEST(DispatchTest, AnEntryOnItsOwnNeedsNoKey) {
  // A number key is written even when it is 0, but an absent text key leaves no trace. Inside a
  // map the same missing text key would be an error on reading.
  EXPECT_EQ(Serialized(110, AnyRecord::Of(SkillEntry())), "08 00");
  EXPECT_EQ(Serialized(119, AnyRecord::Of(TextsEntry())), "");
  EXPECT_EQ(Deserialized<SkillEntry>(110, "12 02 08 09"), "{value: {ID: 9}}");
  EXPECT_EQ(Deserialized<TextsEntry>(119, "12 01 78"), R"({value: ["x"]})");
}

TEST(DispatchTest, AnEnumerationOnItsOwnIsFieldOne) {
  EXPECT_EQ(Serialized(101, AnyRecord::Of(ACTVFXLocationType::SELF_LOCAL)), "08 00");
  EXPECT_EQ(Written(ACTEquipmentType::Guard), "08 51");
  // Membership is checked on writing, too, so no bytes come out that reading would refuse.
  EXPECT_EQ(Written(ACTEquipmentType{0}),
            "error: ACTEquipmentType, field 1: 0 is no member of ACTEquipmentType");

  EXPECT_EQ(Deserialized<EventType>(102, "08 12", AnyRecord::Of(EventType::SoundFX)), "BeHitChangeMaterial");
  EXPECT_EQ(Deserialized<EventType>(102, "08 63"), "error: EventType, field 1: 99 is no member of EventType");
  // Other fields before field 1 are passed over; if field 1 never comes, that is an error and not
  // a zero.
  EXPECT_EQ(ReadAs<FaceAnimType>("10 01 08 15"), "MultiFrames");
  EXPECT_EQ(ReadAs<EventType>("08 00"), "AnimationFX");
  EXPECT_EQ(ReadAs<EventType>("10 01"), "error: EventType, field 1: it is missing");
}

TEST(DispatchTest, AKeyOfNoTypeDoesNothing) {
  constexpr int BehindTheLast = proto::KeyOf<void>;
  for (const int key : {-1, BehindTheLast}) {
    const AnyRecord buff = AnyRecord::Of(PbBuff());
    EXPECT_EQ(Serialized(key, buff), "");
    Reader in("\x08\x01");
    EXPECT_FALSE(DataSerializer::Deserialize(key, buff, in));
    // The reader must not have moved, so its first header, field 1, is still to come.
    EXPECT_EQ(in.Next(), 1);
  }
}

TEST(DispatchTest, AValueMustBeOfTheKeysClass) {
  // The match is by exact class in both directions: a related class, such as ACTEventVisualFX for
  // ACTEventBeHitVisualFX, is refused like a foreign one. The given value is checked even when
  // there are no bytes to read.
  const std::tuple<int, AnyRecord, std::string> cases[] = {
      {52, AnyRecord::Of(PbItem()), "PbItem for PbBuff"},
      {35, AnyRecord::Of(ACTBeHitSound()), "ACTBeHitSound for ACTHitSound"},
      {7, AnyRecord::Of(ACTEventVisualFX()), "ACTEventVisualFX for ACTEventBeHitVisualFX"},
      {31, AnyRecord::Of(PbItem()), "PbItem for ACTEventBase"},
      {98, AnyRecord::Of(ACTSoundType::Roar), "ACTSoundType for ACTPlaySoundType"},
      {111, AnyRecord::Of(SkillEntry()), "for entry of ACTDataActor"},
  };
  for (const auto& [key, value, words] : cases) {
    const auto refusal = AllOf(testing::StartsWith("error: cannot take "), testing::EndsWith(words));
    EXPECT_THAT(Serialized(key, value), refusal);
    EXPECT_THAT(Deserialized<PbBuff>(key, "", value), refusal);
  }
  EXPECT_EQ(Serialized(52, {}), "error: there is no PbBuff");
  // This class is an event but has a key of its own, 34, and so is not among the subtypes that key
  // 31 can write.
  EXPECT_EQ(Serialized(31, AnyRecord::Of(ACTEventPostEffectFX())),
            "error: unexpected subtype of ACTEventBase: ACTEventPostEffectFX");
}

TEST(DispatchTest, ATypeWithoutAKeyIsNeitherWrittenNorRead) {
  // Both derive from classes that have keys. Taking them for their base would silently lose
  // whatever a subclass adds, so the codec looks up the exact type, and for an event its run-time
  // type.
  struct OddBuff : PbBuff {};
  struct OddEvent : ACTEventSoundFX {};
  EXPECT_THAT(Written(OddBuff()), HasSubstr("OddBuff has no key"));
  EXPECT_THAT(ReadAs<OddBuff>(""), HasSubstr("OddBuff has no key"));
  EXPECT_THAT(Written<ACTEventBase>(OddEvent()), HasSubstr("OddEvent has no key"));

  Writer out;
  EXPECT_THROW(DataSerializer::WriteAny({}, out), proto::Error);
}
}  // namespace
