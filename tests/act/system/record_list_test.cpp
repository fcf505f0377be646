/*
 * Checks the record lists, which keep a map for lookups beside the authored dataList. The game
 * fills the map directly with SetDict, while tools change both together through Create, Remove and
 * Clone. ReInitDict builds the map anew from dataList, which is needed after IDs or event indexes
 * were changed by hand.
 */
#include "act/system/record_list.h"

#include "act/act_test.h"

namespace act {
namespace {
using test::Raises;
using ActRecords = ActTest;

template <class Record> std::shared_ptr<Record> Make(int32_t id) {
  const auto record = std::make_shared<Record>();
  record->ID = id;
  return record;
}

TEST_F(ActRecords, TheGameLooksUpWhatItHasRead) {
  ACTDataActorList::Dict read;
  // The key differs from the record's ID, which shows that Get goes by the key.
  read.Add(7, Make<ACTDataActor>(107));
  read.Add(8, nullptr);
  ACTDataActorList list;
  list.SetDict(std::move(read));
  EXPECT_EQ(list.Get(7)->ID, 107);
  EXPECT_FALSE(list.Get(8) || list.Get(107));
  // SetDict does not fill the authored list, so the list counts as empty although Get finds a
  // record.
  EXPECT_TRUE(list.IsEmpty());
}

TEST_F(ActRecords, ToolsChangeTheAuthoredListWithTheMap) {
  ACTDataVisualFXList list;
  list.Create(1);
  const auto first = list.Get(1);
  // A second Create for the same ID keeps the record that is there.
  list.Create(1);
  EXPECT_EQ(list.LoadOrCreate(1), first);
  EXPECT_EQ(list.LoadOrCreate(2)->ID, 2);
  EXPECT_EQ(list.dataList.size(), 2u);

  first->ID = 2;  // so `Remove(1)` removes the entry of 2
  list.Remove(1);
  EXPECT_EQ(list.Get(1), first);
  EXPECT_FALSE(list.Get(2));
  EXPECT_EQ(list.dataList.size(), 1u);

  list.ReInitDict();
  // The new map uses the IDs as they are now, so the record is found under 2.
  EXPECT_FALSE(list.Get(1));
  EXPECT_EQ(list.Get(2), list.dataList.front());
  list.dataList.push_back(Make<ACTDataVisualFX>(2));
  // Two records with the same ID cannot share the map, and the error names that ID.
  EXPECT_THAT([&] { list.ReInitDict(); }, Raises("2"));
}

TEST_F(ActRecords, OfAnAuthoredAssetAreFoundOnceTheSystemRuns) {
  ACTSystemData& data = Driver().SystemData;
  // Create puts the record in both places and SetDict then empties the map. Get can find it later
  // only if the running system rebuilds the map from the authored list.
  const auto fill = [](auto&... lists) { ((lists.Create(3), lists.SetDict({})), ...); };
  fill(data.ActorList, data.SkillList, data.VisualFXList, data.EquipmentList, data.EquipmentFXList);
  Step();
  EXPECT_TRUE(data.ActorList.Get(3) && data.SkillList.Get(3) && data.VisualFXList.Get(3) &&
              data.EquipmentList.Get(3) && data.EquipmentFXList.Get(3));
}

TEST_F(ActRecords, SkillsAreClonedWithTheirEvents) {
  ACTDataSkillList list;
  const auto source = list.LoadOrCreate(1);
  source->SoundFXList.push_back(std::make_shared<ACTEventSoundFX>());
  source->SoundFXList[0]->EventIndex = 5;
  source->SetDirty(true);
  // This is one more than the highest event index, 5. The changed index further below is not found
  // until the map is built again.
  EXPECT_EQ(list.LoadOrCreate(1)->m_maxIdx, 6);
  EXPECT_FALSE(source->GetEventByIndex(6));
  source->SoundFXList[0]->EventIndex = 6;
  list.ReInitDict();
  EXPECT_TRUE(source->GetEventByIndex(6));

  list.Create(2);
  const auto replaced = list.Get(2);
  // The clone takes the place of record 2 in the map and in dataList, and has events of its own.
  const auto copy = list.Clone(1, 2);
  EXPECT_EQ(copy->ID, 2);
  EXPECT_NE(copy->SoundFXList.at(0), source->SoundFXList[0]);
  EXPECT_EQ(list.Get(2), copy);
  EXPECT_THAT(list.dataList, testing::ElementsAre(source, copy));
  // An unknown source and a clone onto itself both give null and leave the source in place.
  EXPECT_FALSE(list.Clone(9, 2) || list.Clone(1, 1));
  EXPECT_EQ(list.Get(1), source);
}
}  // namespace
}  // namespace act
