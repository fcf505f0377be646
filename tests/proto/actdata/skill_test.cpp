/*
 * Checks how ACTDataSkill joins its typed event lists into one view ordered by EventIndex.
 * GetEvents and GetEventByIndex answer from that view, which is built at the first question and
 * again only after SetDirty(true); building it also copies the skill's ID into the events.
 * Decoding leaves the view unbuilt, while Clone builds it at once.
 */
#include "proto/actdata/skill.h"

#include <gmock/gmock.h>

#include "proto/codec/data_serializer.h"
#include "proto/codec/record_text.h"
#include "support/allocations.h"

namespace proto {
namespace {
using testing::ElementsAre;

// The class comes from the list, and the pointer returned is the one stored, so tests can compare
// events by identity.
template <class T> std::shared_ptr<T> Add(ACTDataSkill::EventList<T>& list, int32_t index) {
  list.push_back(std::make_shared<T>());
  list.back()->EventIndex = index;
  return list.back();
}

// An event in each of its lists, all of index 0.
ACTDataSkill FullSkill() {
  ACTDataSkill skill;
  ForEachField<ACTDataSkill>([&](auto field) {
    // Fields that are no event lists, such as ID, do not compile in Add and are skipped.
    if constexpr (requires { Add(skill.*field.member, 0); }) Add(skill.*field.member, 0);
  });
  return skill;
}

TEST(SkillTest, MergesItsListsByIndexAndStampsTheEvents) {
  ACTDataSkill skill;
  skill.ID = 40;
  const auto last = Add(skill.VisualFXList, 9), second = Add(skill.VisualFXList, 2);
  const auto third = Add(skill.SoundFXList, 5);
  const auto first = Add(skill.GhostShadowList, -1);

  EXPECT_THAT(skill.GetEvents(), ElementsAre(first, second, third, last));
  EXPECT_THAT(skill.GetEvents(), testing::Each(testing::Pointee(testing::Field(&ACTEventBase::SkillID, 40))));
  EXPECT_EQ(skill.GetEventByIndex(5), third);
  EXPECT_EQ(skill.GetEventByIndex(0), nullptr);
}

TEST(SkillTest, EventsOfOneIndexKeepTheOrderOfTheListsAndTheLastIsFound) {
  ACTDataSkill skill = FullSkill();
  skill.VisualFXList.push_back(
      std::make_shared<ACTEventTriggerVisualFX>());  // its list counts, not its class
  const auto last = Add(skill.BeHitChangeMaterialList, 0);

  std::vector<int> kinds;
  for (const auto& event : skill.GetEvents()) kinds.push_back(static_cast<int>(event->EventFXType));

  // With equal indices the merge must be stable. VisualFXList gives 1 and then 13, and
  // BeHitChangeMaterialList gives both 18s at the end.
  EXPECT_THAT(kinds, ElementsAre(1, 13, 0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 17, 18, 18));
  EXPECT_EQ(skill.GetEventByIndex(0), last);
}

TEST(SkillTest, TheViewsFollowAChangeOnlyWhenDirtyAndStayTheSameList) {
  ACTDataSkill skill;
  const auto old = Add(skill.SoundFXList, 1);
  const auto& events = skill.GetEvents();
  skill.ID = 41;
  // The view already exists, so neither the new index nor the added event may show before a
  // rebuild.
  old->EventIndex = 3;
  const auto added = Add(skill.AnimationFXList, 2);

  EXPECT_THAT(skill.GetEvents(), ElementsAre(old));
  skill.SetDirty(true);
  // Clearing the flag cancels the rebuild: index 1 still finds the event although it now says 3.
  skill.SetDirty(false);
  EXPECT_EQ(skill.GetEventByIndex(1), old);
  EXPECT_EQ(old->SkillID, 0);

  skill.SetDirty(true);
  EXPECT_EQ(skill.GetEventByIndex(1), nullptr);
  // The reference was taken before the rebuild, so the list must be refilled in place and not
  // replaced.
  EXPECT_THAT(events, ElementsAre(added, old));
  EXPECT_EQ(&skill.GetEvents(), &events);
  EXPECT_EQ(old->SkillID, 41);
}

TEST(SkillTest, DecodingBuildsNoView) {
  ACTDataSkill written;
  written.ID = 40;
  Add(written.SoundFXList, 1);

  ACTDataSkill skill = DataSerializer::Read<ACTDataSkill>(DataSerializer::Write(written));

  EXPECT_EQ(skill.SoundFXList.at(0)->SkillID, 0);
  EXPECT_THAT(skill.GetEvents(), ElementsAre(skill.SoundFXList[0]));
  EXPECT_EQ(skill.SoundFXList[0]->SkillID, 40);
}

TEST(SkillTest, CleanViewsAllocateNothing) {
  ACTDataSkill skill = FullSkill();
  // Builds the views beforehand, so that only lookups are counted, one of them for an index that
  // is absent.
  skill.CheckDirty();

  EXPECT_EQ(test::CountAllocations([&] {
              skill.GetEvents();
              skill.GetEventByIndex(0);
              skill.GetEventByIndex(1);
            }),
            0u);
}

TEST(SkillTest, ResetIDOnlyRaisesTheNextIndexAndStopsAtTheLargest) {
  // The next index is the largest one plus 1, unless it is higher already: 2, 7, 4 raise 3 to 8,
  // but 7 leaves 12 alone. INT32_MAX has no successor and is kept.
  const struct {
    std::vector<int32_t> indices;
    int32_t before, after;
  } cases[] = {{{}, -3, -3}, {{2, 7, 4}, 3, 8}, {{7}, 7, 8}, {{7}, 12, 12}, {{INT32_MAX}, 1, INT32_MAX}};
  for (const auto& [indices, before, after] : cases) {
    ACTDataSkill skill;
    skill.m_maxIdx = before;
    for (const int32_t index : indices) Add(skill.SoundFXList, index);

    skill.ResetID();

    EXPECT_EQ(skill.m_maxIdx, after) << "from " << before;
  }
}

TEST(SkillTest, ACloneIsBuiltAtOnceAndSharesNoEvent) {
  ACTDataSkill skill = FullSkill();
  skill.ID = 40;
  skill.LinkTime = 0.5f;
  skill.m_maxIdx = 6;
  skill.CheckDirty();
  skill.VisualFXList.push_back(std::make_shared<ACTEventBeHitVisualFX>());  // in no view of the source

  const std::shared_ptr<ACTDataSkill> clone = skill.Clone();

  EXPECT_EQ(ToText(*clone), ToText(skill));
  // Set after cloning: the events still carry 40, so they were stamped inside Clone.
  clone->ID = 41;
  EXPECT_EQ(clone->GetEvents().size(), skill.GetEvents().size() + 1);
  for (const auto& event : clone->GetEvents()) {
    EXPECT_EQ(event->SkillID, 40);
    EXPECT_THAT(skill.GetEvents(), testing::Not(testing::Contains(event)));
  }
  EXPECT_EQ(clone->GetEventByIndex(0), clone->GetEvents().back());
}
}  // namespace
}  // namespace proto
