/*
 * Checks how a row of the buff table becomes a BufferData, and how long such an object is kept.
 * Read puts cells into row 77 and builds the object straight from it. The Text overloads then turn
 * members back into the text of their cells, so a column is tested by comparing two strings.
 * Further tests cover the pairing of conditions with the buffs they create, and the pool, which
 * hands out the same object until the tables are reloaded.
 */
#include "combat/buff/buffer_data.h"

#include <fmt/ranges.h>

#include "combat/data/combat_logic_object_pool.h"
#include "config/reload/reload_xml_manager.h"
#include "support/game_test.h"
#include "support/tables.h"

namespace combat {
namespace {
using test::Raises;

// These give a value as the text from which it was read.
std::string Text(int32_t value) { return fmt::format("{}", value); }
std::string Text(BuffRemoveMode mode) { return fmt::format("{}", static_cast<int32_t>(mode)); }
std::string Text(const BufferData::Ids& ids) { return fmt::format("{}", fmt::join(ids, ",")); }
std::string Text(const BufferEffectData& effect) {
  return fmt::format("{}({})", effect.effectName, fmt::join(effect.effectValue, ","));
}
// Times are in milliseconds in the table and in seconds in memory: 500 is kept as 0.5 and comes
// back as 500. The cast picks the overload for the base class; without it this function would call
// itself without end.
std::string Text(const BufferTimeEffectData& effect) {
  return fmt::format("{}:{}", effect.exeTime * 1000, Text(static_cast<const BufferEffectData&>(effect)));
}
std::string Text(const SkillEventData& event) {
  return fmt::format("{},{},{}", event.mainID, event.eventIdx, event.delay * 1000);
}
// The overload for an entry must be declared above this template to be found.
template <class Entry> std::string Text(const std::vector<Entry>& list) {
  std::vector<std::string> entries;
  for (const Entry& entry : list) entries.push_back(Text(entry));
  return fmt::format("{}", fmt::join(entries, ";"));
}
// With the member as a template argument, each instance is a plain function of the same signature,
// so one table can hold them all whatever the members' types.
template <auto Member> std::string TextOf(const BufferData& data) { return Text(data.*Member); }

class BuffRows : public test::GameTest {
 protected:
  // A row with the cells that matter.
  static BufferData Read(std::string_view cells) {
    test::AddRows("buff", {fmt::format("<id>77</id>{}", cells)});
    // Built directly, because the pool would return the object it already holds for row 77 and
    // ignore the new cells.
    return BufferData(77);
  }
};

TEST_F(BuffRows, HaveAllTheirColumnsRead) {
  using Data = BufferData;
  const struct {
    const char* column;
    const char* cell;
    std::string (*read)(const Data&);
  } columns[] = {
      {"total_time", "2", TextOf<&Data::totalTime>},
      {"delay_time", "3", TextOf<&Data::delayTime>},
      {"show", "1", TextOf<&Data::showInClient>},
      {"show_priority", "4", TextOf<&Data::showPriority>},
      {"remove_mode", "1", TextOf<&Data::removeMode>},
      {"replace_type", "5", TextOf<&Data::replaceType>},
      {"group", "6", TextOf<&Data::group>},
      {"group_level", "7", TextOf<&Data::groupLevel>},
      {"special_hitfx_id", "8", TextOf<&Data::special_hitfx_id>},
      {"client_show", "1", TextOf<&Data::clientUIShow>},
      {"need_record", "1", TextOf<&Data::needRecord>},
      {"show_word", "9", TextOf<&Data::show_word>},
      {"exclude_buffs_group", "10,1", TextOf<&Data::excludeBuffsGroup>},
      {"exclude_buffs", "11", TextOf<&Data::excludeBuffs>},
      {"replace_buffs_group", "12", TextOf<&Data::replaceBuffsGroup>},
      {"replace_buffs", "13", TextOf<&Data::replaceBuffs>},
      {"condition_buffs", "14", TextOf<&Data::conditionBuffs>},
      {"create_buffs", "15", TextOf<&Data::createBuffs>},
      {"create_remove_modes", "16", TextOf<&Data::createRemoveModes>},
      {"create_time_modes", "17", TextOf<&Data::createTimeModes>},
      {"condition_buffs_group", "18", TextOf<&Data::conditionBuffsGroup>},
      {"create_buffs_group", "19", TextOf<&Data::createBuffsGroup>},
      {"create_remove_modes_group", "20", TextOf<&Data::createRemoveModesGroup>},
      {"create_time_modes_group", "21", TextOf<&Data::createTimeModesGroup>},
      {"start_effect", "a(1);b(2,3)", TextOf<&Data::startEffect>},
      {"end_effect", "c(1)", TextOf<&Data::endEffect>},
      {"update_effect", "d(1)", TextOf<&Data::updateEffect>},
      {"time_effect", "500:e(1)", TextOf<&Data::timeEffect>},
      {"event_condition_1", "22", TextOf<&Data::eventCondition1>},
      {"event_effect_1", "f(1)", TextOf<&Data::eventEffect1>},
      {"event_condition_2", "23", TextOf<&Data::eventCondition2>},
      {"event_effect_2", "g(1)", TextOf<&Data::eventEffect2>},
      {"event_condition_3", "24", TextOf<&Data::eventCondition3>},
      {"event_effect_3", "h(1)", TextOf<&Data::eventEffect3>},
      {"effect_events", "3001,1,250", TextOf<&Data::skillEvents>},
      {"fx", "25,26", TextOf<&Data::buffVisualFXs>},
  };
  std::string cells;
  // Apart from four cells that hold 1, the texts differ, so a value read from the wrong column
  // shows. The names get the ending _s here, while other rows, such as those with a group cell, go
  // without it.
  for (const auto& [column, cell, read] : columns) cells += fmt::format("<{0}_s>{1}</{0}_s>", column, cell);
  const Data data = Read(cells);
  EXPECT_EQ(data.buffID, 77);
  for (const auto& [column, cell, read] : columns) EXPECT_EQ(read(data), cell) << column;

  const Data two = Read("<show>2</show><client_show>2</client_show><need_record>2</need_record>");
  EXPECT_FALSE(two.showInClient || two.clientUIShow || two.needRecord) << "only 1 is yes";
}

// "condition:created/remove mode/time mode"
std::string Shown(const BufferData::CreateRules& rules) {
  std::string shown;
  for (const auto& [condition, rule] : rules) {
    shown +=
        fmt::format("{}:{}/{}/{} ", condition, rule.bufferID, rule.createRemoveMode, rule.createTimeMode);
  }
  return shown;
}

TEST_F(BuffRows, SayWhichBuffsComeIntoBeing) {
  // Lists are paired by position. In the second case 11 creates 21 and 12 creates 22, while 23 has
  // no condition and is dropped; the only remove mode, 2, serves both, and the time modes are 3
  // and 4. A single created buff serves every condition, as in the first case, and missing modes
  // become 1. In the third, 11 stands twice and the later pair wins, giving 23.
  const struct {
    std::string conditions, created, removeModes, timeModes, rules;
  } cases[] = {
      {"11,12,13", "21", "", "", "11:21/1/1 12:21/1/1 13:21/1/1 "},
      {"11,12", "21,22,23", "2", "3,4,5", "11:21/2/3 12:22/2/4 "},
      {"11,12,11", "21,22,23", "", "", "11:23/1/1 12:22/1/1 "},
      {"11", "", "2", "3", ""},
  };
  for (const auto& one : cases) {
    for (const std::string suffix : {"", "_group"}) {
      std::string cells;
      const auto add = [&](const char* column, const std::string& cell) {
        if (!cell.empty()) cells += fmt::format("<{0}{1}>{2}</{0}{1}>", column, suffix, cell);
      };
      add("condition_buffs", one.conditions);
      add("create_buffs", one.created);
      add("create_remove_modes", one.removeModes);
      add("create_time_modes", one.timeModes);
      const BufferData data = Read(cells);
      EXPECT_EQ(Shown(suffix.empty() ? data.conditionBuffsMap : data.conditionBuffsGroupMap), one.rules);
      // The columns ending in _group fill a map of their own, so the other map has to stay empty.
      EXPECT_EQ(Shown(suffix.empty() ? data.conditionBuffsGroupMap : data.conditionBuffsMap), "");
    }
  }
}

TEST_F(BuffRows, AreReadOnceUntilTheTablesChange) {
  test::AddRows("buff", {"<id>77</id><group>1</group>"});
  const auto first = CombatLogicObjectPool::GetBufferData(77);
  test::AddRows("buff", {"<id>77</id><group>2</group>"});
  EXPECT_EQ(CombatLogicObjectPool::GetBufferData(77), first);
  ReloadXmlManager::GetInstance().OnReloadFromLocal();
  EXPECT_EQ(CombatLogicObjectPool::GetBufferData(77)->group, 2);
  // The reload makes a new object instead of changing the old one, so whoever holds first still
  // sees group 1.
  EXPECT_EQ(first->group, 1);

  // A semicolon with no effect after it is an error, and so is an fx entry that isn't a number.
  for (const char* cell : {"<event_effect_3_s>a(1);</event_effect_3_s>", "<fx>1,x</fx>"})
    EXPECT_THAT([&] { Read(cell); }, Raises("buff 77: "));
  EXPECT_THAT([] { CombatLogicObjectPool::GetBufferData(78); }, Raises("BufferData Key Error:78"));
}
}  // namespace
}  // namespace combat
