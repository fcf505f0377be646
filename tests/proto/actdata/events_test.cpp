/*
 * Runs the same checks over each event class in `KnownTypes`, so a new class there is covered
 * without a new test. The checks concern the match between kind and class, what `Clone` copies and
 * leaves out, and how `As` converts and shares ownership. Records are compared by their text.
 */
#include <gmock/gmock.h>

#include "proto/codec/known_types.h"
#include "proto/codec/record_text.h"
#include "support/world_test.h"

namespace proto {
namespace {
using platform::Color, platform::Vector3;

using EventsTest = test::WorldTest;

// Every field that travels gets another value than its default.
template <class T> void Change(T& value) {
  // Records are changed field by field, inherited ones included, and a list gets one changed
  // element, so nested records are reached as well.
  if constexpr (Record<T>) {
    ForEachFieldWithInherited<T>([&](auto field) { Change(value.*field.member); });
  } else if constexpr (IsA<T, std::vector>) {
    Change(value.emplace_back());
  } else if constexpr (std::same_as<T, NullableText>) {
    value = "changed";
  } else if constexpr (std::same_as<T, bool>) {
    value = !value;
  } else {
    // The way through `int32_t` lets enums and numbers share this branch.
    value = static_cast<T>(static_cast<int32_t>(value) + 2);
  }
}

// Calls `visit` with a new event of each class below the base.
template <class... Types> void ForEachEventClass(TypeList<Types...>, auto visit) {
  const auto visitEvent = [&]<class T>(std::type_identity<T>) {
    // `KnownTypes` also holds types that are no events, and the base has a test of its own.
    if constexpr (Event<T> && !std::same_as<T, ACTEventBase>) {
      SCOPED_TRACE(platform::ClassName(typeid(T)));
      visit(T());
    }
  };
  (visitEvent(std::type_identity<Types>()), ...);
}

TEST_F(EventsTest, EachKindHasTheClassOfItsName) {
  size_t classes = 0;
  ForEachEventClass(KnownTypes(), [&](const ACTEventBase& event) {
    EXPECT_EQ("ACTEvent" + ToText(event.EventFXType), platform::ClassName(typeid(event)));
    ++classes;
  });
  // With the names matched above, equal counts mean that no kind is without a class.
  EXPECT_EQ(classes, MembersOf<EventType>.size());
}

TEST_F(EventsTest, ACloneHasTheClassAndAllFieldsButOnlyABulletKeepsItsSkill) {
  ForEachEventClass(KnownTypes(), []<class T>(T event) {
    Change(event);
    event.SkillID = 7;

    // Called through the base, as code that holds mixed events would do it.
    const std::shared_ptr<ACTEventBase> clone = static_cast<const ACTEventBase&>(event).Clone();

    ASSERT_EQ(typeid(*clone), typeid(T));
    EXPECT_EQ(ToText(*clone->As<T>()), ToText(event));
    // The texts are equal even where `SkillID` is not, so the text does not show it and it needs a
    // check of its own.
    EXPECT_EQ(clone->SkillID, (std::same_as<T, ACTEventBulletVisualFX> ? 7 : 0));
    EXPECT_EQ(event.SkillID, 7);
  });
}

TEST_F(EventsTest, TheCloneOfAPlainBaseHasTheDefaults) {
  ACTEventBase event;
  Change(event);
  event.SkillID = 7;

  // For the base itself, even the changed fields are not copied.
  EXPECT_EQ(ToText(event.Clone()), "ACTEventBase{}");
  EXPECT_EQ(event.Clone()->SkillID, 0);
}

TEST_F(EventsTest, ACloneKeepsWhatDoesNotTravel) {
  platform::Object prefab;
  ACTEventTriggerVisualFX effect;
  effect.Perfabs_M = prefab;
  effect.Rocation = Vector3::Up;
  effect.IsReplace = ACTVFXConflictType::Conflict;

  const auto clone = effect.Clone()->As<ACTEventVisualFX>();

  // These fields do not appear in the text of a record, so the comparison of texts above would not
  // notice their loss.
  EXPECT_EQ(clone->Perfabs_M.Get(), &prefab);
  EXPECT_EQ(clone->Rocation, Vector3::Up);
  EXPECT_EQ(clone->IsReplace, ACTVFXConflictType::Conflict);
  EXPECT_EQ(clone->Scale, Vector3::One);
}

TEST_F(EventsTest, AsGoesByTheClassAndNotByTheKind) {
  ACTEventBeHitVisualFX effect;
  // The kind now contradicts the class, and the conversion must still follow the class.
  effect.EventFXType = EventType::TriggerVisualFX;
  const ACTEventBase& event = effect;

  EXPECT_EQ(event.As<ACTEventBeHitVisualFX>().get(), &effect);
  EXPECT_EQ(event.As<ACTEventVisualFX>().get(), &effect);
  EXPECT_EQ(event.As<ACTEventTriggerVisualFX>(), nullptr);
}

TEST_F(EventsTest, WhatAsGivesKeepsTheEvent) {
  std::shared_ptr<ACTEventBase> clone = ACTEventVisualFX().Clone();
  const std::weak_ptr<ACTEventBase> watch = clone;

  // `clone` is empty after this line and the temporary pointer is gone, so `effect` alone keeps
  // the event alive. Without shared ownership `watch` would have expired.
  const auto effect = std::exchange(clone, nullptr)->As<ACTEventVisualFX>();

  EXPECT_EQ(watch.lock(), effect);
}
}  // namespace
}  // namespace proto
