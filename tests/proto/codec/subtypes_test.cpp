/*
 * Checks how events of different classes are turned into bytes and back. Where a class has a tag,
 * a field with that number nests the fields of the class, the fields of the base lie beside it,
 * and a class two steps down has a tag within a tag. Written and ReadAs give their outcome as
 * text, so a refusal is compared as a string that starts with "error: ". The printed events leave
 * out fields that still have the value a new object starts with, which is why many expected texts
 * end in empty braces.
 */
#include <gmock/gmock.h>

#include "proto/actdata/skill.h"
#include "proto/codec/outcomes.h"
#include "proto/codec/record_text.h"

namespace {
using namespace test;
using testing::HasSubstr;

// The headers of the tags 102, 107, 109, 114, 201, 202 and 301.
constexpr std::string_view Animation = "B2 06", StateChange = "DA 06", Visual = "EA 06", Material = "92 07";
// A header is the field number times 8, plus 2 for nested bytes: 202 gives 1618, which as a varint
// is D2 0C.
constexpr std::string_view BeHitVisual = "CA 0C", Trigger = "D2 0C", BeHitMaterial = "EA 12";

// Asks for the base, so the bytes alone decide which class comes out.
std::string ReadEvent(std::string_view hex) { return ReadAs<ACTEventBase>(hex); }

TEST(SubtypesTest, ThePartIsWrittenBeforeTheFieldsOfItsBase) {
  ACTEventAnimationFX animation;
  animation.ActionID = 5;
  animation.EventIndex = 3;
  // The part has 0x10 = 16 bytes, up to the float 0.2. Behind it come IsUsed as 08 01 and
  // EventIndex as 20 03; the kind is 0 here and is left out.
  EXPECT_EQ(Written(animation), "B2 06 10 58 05 7D 00 00 80 3F 82 01 00 8D 01 CD CC 4C 3E 08 01 20 03");

  ACTEventBeHitChangeMaterial material;
  material.DelayTriggerTime = 2;
  material.MaterialID = 4;
  material.IsUsed = false;
  // The 11 bytes of the outer part hold the inner part first, then MaterialID as 58 04. The false
  // IsUsed leaves no 08 behind, and 10 12 is kind 18.
  EXPECT_EQ(Written(material), "92 07 0B EA 12 06 AD 01 00 00 00 40 58 04 10 12");
  // The object's own class decides, not the type it is passed as.
  EXPECT_EQ(Written<ACTEventBase>(material), Written(material));

  // A part without fields still tells the class.
  EXPECT_EQ(Written(ACTEventBeHitVisualFX()),
            "EA 06 16 CA 0C 00 85 01 00 00 80 3F 9A 01 00 AA 01 00 B2 01 04 62 6F 64 79 08 01 10 03");
  EXPECT_EQ(Written(ACTEventBase()), "08 01");
}

TEST(SubtypesTest, ThePartIsReadInAnyPlace) {
  const std::string part = Nest(Animation, "58 05"), delay = "1D 00 00 00 40", index = "20 03";
  for (const std::string& hex : {part + delay + index, delay + part + index, delay + index + part}) {
    EXPECT_EQ(ReadEvent(hex), "ACTEventAnimationFX{Delay: 2, EventIndex: 3, ActionID: 5}") << hex;
  }
  // A second part with the same tag adds to the event instead of replacing it.
  EXPECT_EQ(ReadEvent(part + Nest(Animation, "65 00 00 80 3F")),
            "ACTEventAnimationFX{ActionID: 5, UpVelocity: 1}");
}

TEST(SubtypesTest, WithoutAKnownTagItIsAPlainEvent) {
  EXPECT_EQ(ReadEvent(""), "ACTEventBase{}");
  EXPECT_EQ(ReadEvent("CA 06 00 10 04"), "ACTEventBase{EventFXType: StateChange}");  // 105 is no tag
  EXPECT_EQ(ReadEvent(Nest(Trigger)), "ACTEventBase{}");  // a tag only inside that of the effect
}

TEST(SubtypesTest, APartHoldsOnlyWhatItsClassDeclares) {
  // Field 4 belongs to the base and field 11 to the part, so each is skipped in the other's place.
  EXPECT_EQ(ReadEvent(Nest(Animation, "20 03") + "58 05"), "ACTEventAnimationFX{}");
  EXPECT_EQ(ReadEvent(Nest(Visual, Nest(Trigger, "5A 01 61") + "C8 02 01")), "ACTEventTriggerVisualFX{}");
}

TEST(SubtypesTest, AZeroBeforeThePartIsLost) {
  const std::string zeros = "08 00 10 00";
  // Fields read before the tag sit in an event of the higher class, and the change to the lower
  // class carries over no zeros. So false and kind 0 count behind the part, but before it they
  // give way to what a new ACTEventStateChange starts with.
  EXPECT_EQ(ReadEvent(Nest(StateChange) + zeros),
            "ACTEventStateChange{IsUsed: false, EventFXType: AnimationFX}");
  EXPECT_EQ(ReadEvent(zeros + Nest(StateChange)), "ACTEventStateChange{}");

  const std::string noDuration = "85 01 00 00 00 00", kind = "10 03";
  EXPECT_EQ(ReadEvent(Nest(Visual, Nest(BeHitVisual) + noDuration)), "ACTEventBeHitVisualFX{Duration: 0}");
  // The effect read first hands its own kind on, which would be printed. Field 2 sets it to 3, the
  // kind that an ACTEventBeHitVisualFX starts with.
  EXPECT_EQ(ReadEvent(Nest(Visual, noDuration + Nest(BeHitVisual)) + kind), "ACTEventBeHitVisualFX{}");
}

TEST(SubtypesTest, AllElseBeforeThePartIsCarriedOverAndTheOldKindToo) {
  EXPECT_EQ(ReadEvent("10 02" + Nest(StateChange)), "ACTEventStateChange{EventFXType: SoundFX}");
  // The effect exists before the inner tag is met, so its kind stays in the trigger event. With
  // the inner tag in front, as in the tests above, no such kind is left over.
  EXPECT_EQ(ReadEvent(Nest(Visual, "5A 01 61 85 01 00 00 00 40" + Nest(Trigger, "C8 02 01"))),
            R"(ACTEventTriggerVisualFX{EventFXType: VisualFX, Perfabs_H_Name: "a", Duration: 2, )"
            "TriggerFXType: OnAir}");
  // Two steps down, and the list is not doubled on the way.
  EXPECT_EQ(ReadEvent("20 03" + Nest(Material, "62 00" + Nest(BeHitMaterial, "AD 01 00 00 00 40"))),
            "ACTEventBeHitChangeMaterial{EventFXType: ChangeMaterial, EventIndex: 3, "
            "MaterialAnimationList: [{}], DelayTriggerTime: 2}");
}

TEST(SubtypesTest, TwoDifferentTagsFail) {
  // A class may change to one further down, but not to one on another branch.
  EXPECT_EQ(ReadEvent(Nest(Animation) + Nest(StateChange)),
            "error: ACTEventBase, field 107: an ACTEventAnimationFX cannot become an ACTEventStateChange");
  EXPECT_EQ(ReadEvent(Nest(Visual, Nest(BeHitVisual)) + Nest(Visual, Nest(Trigger))),
            "error: ACTEventVisualFX, field 202: "
            "an ACTEventBeHitVisualFX cannot become an ACTEventTriggerVisualFX");
}

TEST(SubtypesTest, AListTakesItsClassAndThoseBelow) {
  constexpr std::string_view VisualList = "5A", BeHitList = "72";
  EXPECT_EQ(ReadAs<ACTDataSkill>(Nest(VisualList, Nest(Visual, Nest(BeHitVisual))) +
                                 Nest(VisualList, Nest(Visual) + "10 02")),
            "{VisualFXList: [ACTEventBeHitVisualFX{}, ACTEventVisualFX{EventFXType: SoundFX}]}");

  // The kind in field 2 doesn't help.
  EXPECT_EQ(ReadAs<ACTDataSkill>(Nest(VisualList, Nest(Animation) + "10 01")),
            "error: ACTDataSkill, field VisualFXList: an ACTEventAnimationFX is no ACTEventVisualFX");
  // Without a tag the element is a plain event, which stands above the class of the list.
  EXPECT_EQ(ReadAs<ACTDataSkill>(Nest(VisualList)),
            "error: ACTDataSkill, field VisualFXList: an ACTEventBase is no ACTEventVisualFX");
  EXPECT_EQ(ReadAs<ACTDataSkill>(Nest(BeHitList, Nest(Visual))),
            "error: ACTDataSkill, field BeHitVisualFXList: an ACTEventVisualFX is no ACTEventBeHitVisualFX");
}

TEST(SubtypesTest, AnEventOnItsOwnIsReadAsTheClassThatIsAskedForOrOneBelow) {
  EXPECT_EQ(ReadAs<ACTEventVisualFX>(Nest(Visual, Nest(Trigger)) + "20 03"),
            "ACTEventTriggerVisualFX{EventIndex: 3}");
  EXPECT_EQ(ReadAs<ACTEventVisualFX>(Nest(Animation)),
            "error: cannot take ACTEventAnimationFX for ACTEventVisualFX");
}

TEST(SubtypesTest, AGivenEventIsFilledOrMakesWayForOneFurtherDown) {
  const auto given = std::make_shared<ACTEventVisualFX>();
  const auto readInto = [&](const std::string& hex) {
    return DataSerializer::ReadAny(FromHex(hex), typeid(ACTEventVisualFX), given).As<ACTEventBase>();
  };
  // This compares pointers: the class need not change, so the given object itself is filled and
  // returned.
  EXPECT_EQ(readInto("20 03" + Nest(Visual, "5A 01 61")), given);
  // A new object takes over the fields here, and the given one keeps what it had. Field 2 sets
  // kind 13, which the new class starts with, so it is not printed.
  EXPECT_EQ(proto::ToText(readInto(Nest(Visual, Nest(Trigger)) + "10 0D")),
            R"(ACTEventTriggerVisualFX{EventIndex: 3, Perfabs_H_Name: "a"})");
  EXPECT_EQ(proto::ToText(given), R"(ACTEventVisualFX{EventIndex: 3, Perfabs_H_Name: "a"})");
}

TEST(SubtypesTest, AnEventWithoutATagLeavesTheFieldsOfItsBaseBehind) {
  const auto camera = std::make_shared<ACTEventCameraAnimation>();
  camera->Delay = 2;
  camera->EventIndex = 3;
  ACTDataSkill skill;
  skill.CameraAnimationList = {camera};
  // Delay and EventIndex are gone: what remains is the Duration of 1 in field 12, which the class
  // itself declares.
  EXPECT_EQ(Written(*camera), "65 00 00 80 3F");
  EXPECT_THAT(Written(skill), testing::EndsWith("D2 01 05 65 00 00 80 3F"));

  EXPECT_EQ(ReadAs<ACTEventFaceAnimationFX>("08 00 20 03 58 05"), "ACTEventFaceAnimationFX{ActionID: 5}");
  // The class is fixed by the list, so even a tag is skipped like an unknown field.
  EXPECT_EQ(ReadAs<ACTDataSkill>(Nest("BA 01", "20 03 58 02" + Nest(Animation))),
            "{PostEffectFXList: [ACTEventPostEffectFX{EffectType: GodRay}]}");
}

TEST(SubtypesTest, AnEventWithoutATagIsPrintedAsItsOwnClass) {
  ACTEventCameraAnimation camera;
  camera.Duration = 2;
  EXPECT_EQ(proto::ToText<ACTEventBase>(camera), "ACTEventCameraAnimation{Duration: 2}");
}

TEST(SubtypesTest, WritingRefusesAStrangeClassAndAMissingEvent) {
  struct OddEffect : ACTEventVisualFX {};
  struct OddCamera : ACTEventCameraAnimation {};
  const auto refuses = [](const char* expected, const char* actual) {
    return AllOf(HasSubstr(fmt::format("error: unexpected subtype of {}: ", expected)), HasSubstr(actual));
  };
  ACTDataSkill skill;
  skill.CameraAnimationList = {std::make_shared<OddCamera>()};
  EXPECT_THAT(Written(skill), refuses("ACTEventCameraAnimation", "OddCamera"));
  // The odd camera is still in the skill, but its list is field 26 and this one is field 11, so
  // the effect is refused first.
  skill.VisualFXList = {std::make_shared<OddEffect>()};
  EXPECT_THAT(Written(skill), refuses("ACTEventVisualFX", "OddEffect"));
  skill.VisualFXList = {nullptr};
  EXPECT_EQ(Written(skill), "error: ACTDataSkill, field VisualFXList: an event is missing");
}
}  // namespace
