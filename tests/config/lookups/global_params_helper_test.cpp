/*
 * Checks the typed accessors of the global parameters, which read a row of one table, convert its
 * text and keep the result. Accessors lists them with their ids and expected samples, and several
 * tests walk that list. A test usually swaps the table for a single row through SetOnly and then
 * looks at what an accessor returns or raises. Since a value that was read once is kept, the order
 * of the steps matters: failures have to be provoked before the first success, or Restart has to
 * come in between. The raw reads near the end keep nothing.
 */
#include "config/lookups/global_params_helper.h"

#include <fmt/ranges.h>

#include "config/tables/xml_manager.h"
#include "foundation/text/a10001.h"
#include "foundation/text/number_text.h"
#include "support/allocations.h"
#include "support/game_test.h"
#include "support/tables.h"

namespace test {
namespace {
using testing::ElementsAre, testing::IsEmpty;
using Params = global_params_helper;

std::string Shown(float number) { return fmt::format("{}", number); }
std::string Shown(int32_t number) { return std::to_string(number); }
template <class T> std::string Shown(const std::vector<T>& list) {
  return fmt::format("[{}]", fmt::join(list, " "));
}
std::string Shown(const Params::IdMap& map) {
  std::vector<std::string> entries;
  for (const auto& [key, value] : map) entries.push_back(fmt::format("{}={}", key, value));
  return Shown(entries);
}

// An accessor of whatever type.
struct Getter {
  // Hides the return type, so that accessors of numbers, lists and maps fit into one table. The
  // constructor is implicit, which lets a row simply name the function. The result is dropped by
  // call, so counting its allocations does not include those of the formatting in show.
  template <class T> Getter(T (*get)()) : call([=] { get(); }), show([=] { return Shown(get()); }) {}

  std::function<void()> call;
  std::function<std::string()> show;
};

// Decides which message a missing row raises: ByConfig gives the text of NotFound, Direct gives
// "global_params has no row" and the id.
enum Fetch { Direct, ByConfig };

struct Accessor {
  int32_t id;
  Getter get;
  Fetch fetch;
  std::string_view sample;
  // The value that an accessor cannot tell from not having read yet, so that it goes to the table
  // again. Where this is empty, ANumberThatLooksUnreadIsReadAgain skips the accessor.
  std::string_view unread = {};  // of a number
};

// Getter needs a function without arguments, so the skill is fixed here. The sample text of
// parameter 1061 has to contain 1002.
float SkillMove() { return Params::GetSkillMoveById(1002); }

// A row added here is picked up by the three tests that walk the list. The sample is the converted
// value in the form Shown gives it, not the text of the cell.
std::vector<Accessor> Accessors() {
  return {
      {5, Params::defaultGravity, Direct, "20", "0"},
      {7, Params::DmgLevelFactors, Direct, "[5 0.05 0.1]"},
      {76, Params::CameraInitial, ByConfig, "[12 30 0 45 1]"},
      {98, Params::GetHighLightSetting, ByConfig, "[0.2 3]"},
      {140, Params::GetInstancePetDict, ByConfig, "[1=2 3=4]"},
      {154, Params::GetPlayerStandByList, ByConfig, "[101 102]"},
      {309, Params::minFlyH, Direct, "2", "-1"},
      {310, Params::maxFlyH, Direct, "30", "-1"},
      {311, Params::GetFlyStartSkillId, ByConfig, "[1=2 3=4]"},
      {312, Params::GetFlyLandingSkillId, ByConfig, "[1=2 3=4]"},
      {313, Params::GetGlideStartSkillId, ByConfig, "[1=2 3=4]"},
      {314, Params::GetGlideLandingSkillId, ByConfig, "[1=2 3=4]"},
      {315, Params::glideEndDelBuff, Direct, "65001", "-1"},
      {316, Params::glideSpeedH, Direct, "15", "-1"},
      {317, Params::glideSpeedV, Direct, "-3", "-1"},
      {318, Params::glideAngleSpeed, Direct, "90", "0"},
      {319, Params::glideEndSkill, Direct, "2", "0"},
      {321, Params::lockCameraType, Direct, "0", "-1"},
      {324, Params::weaponSwitchParams, Direct, "[0.5 0.5]"},
      {376, Params::map_mount_speed, ByConfig, "9", "0"},
      {482, Params::no_fight_state_time, ByConfig, "5", "0"},
      {498, Params::no_move_state_time, ByConfig, "10", "0"},
      {543, Params::player_ai_search_range, ByConfig, "10", "0"},
      {713, Params::early_warning_adjust_y, ByConfig, "0.1", "0"},
      {889, Params::distance_limit, Direct, "30", "0"},
      {925, Params::death_fly_time, ByConfig, "1", "0"},
      {926, Params::death_fly_move_args, ByConfig, "[1 300 0 0 0 300 1000 0]"},
      {975, Params::hit_state_exit_map_time, ByConfig, "1.5", "0"},
      {1045, Params::transform_buff, Direct, "5001", "0"},
      {1061, SkillMove, ByConfig, "1.5"},
  };
}

class GlobalParams : public GameTest {
 protected:
  // The table then has no other row.
  static void SetOnly(int32_t id, std::string_view value) {
    SetRows("global_params", {fmt::format("<id>{}</id><value>{}</value>", id, value)});
  }
  static std::string NotFound(int32_t id) { return a10001::GetString(20019) + std::to_string(id); }
};

TEST_F(GlobalParams, AccessorsGiveTheSamplesAndKeepThemAcrossAReload) {
  const auto expectSamples = [] {
    for (const Accessor& accessor : Accessors())
      EXPECT_EQ(accessor.get.show(), accessor.sample) << accessor.id;
  };
  // This first pass makes each accessor read and keep its value, which the second pass relies on.
  expectSamples();
  // A skill that the parameter does not mention gives 0 and raises nothing.
  EXPECT_EQ(Params::GetSkillMoveById(7), 0);

  // No accessor uses id 1, so after this one that went back to the table would raise instead of
  // giving its sample.
  SetOnly(1, "1");
  Params::OnReloadData();
  expectSamples();
  // Kept lists and maps have to be handed out without a copy on the heap.
  for (const Accessor& accessor : Accessors())
    EXPECT_EQ(CountAllocations(accessor.get.call), 0u) << accessor.id;
}

// Several samples are equal. Here a swapped id shows.
TEST_F(GlobalParams, AMissingOrBrokenParameterRaisesWithItsIdAndIsNotKept) {
  for (const auto& [id, get, fetch, sample, unread] : Accessors()) {
    // Copied now, because SetOnly replaces the row that the text comes from.
    const std::string value(Params::GetGlobalParam(id));
    SetOnly(1, "1");
    EXPECT_THAT(get.call,
                Raises(fetch == ByConfig ? NotFound(id) : fmt::format("global_params has no row {}", id)));

    // The letter at the end spoils the last number of the text, whatever form the parameter has.
    SetOnly(id, value + "x");
    EXPECT_THAT(get.call, Raises(fmt::format("global parameter {} does not parse", id)));

    // The right value must come through after both failures, which shows that neither of them was
    // kept.
    SetOnly(id, value);
    EXPECT_EQ(get.show(), sample) << id;
    // Brings back the sample tables, from which the next round reads its own parameter, and
    // forgets the value just kept.
    Restart();
  }
}

TEST_F(GlobalParams, ANumberThatLooksUnreadIsReadAgain) {
  for (const Accessor& accessor : Accessors()) {
    if (accessor.unread.empty()) continue;
    SetOnly(accessor.id, accessor.unread);
    EXPECT_EQ(accessor.get.show(), accessor.unread) << accessor.id;
    SetOnly(accessor.id, "7");
    // Compared with the unread value and not with 7, because some accessors scale their number:
    // death_fly_time turns 1500.5 into 1.5005.
    EXPECT_NE(accessor.get.show(), accessor.unread) << accessor.id;
  }
}

TEST_F(GlobalParams, EachFormHasItsOwnGrammar) {
  constexpr std::string_view Fails = "fails";
  // Parameter 314 refuses a semicolon at the end, a key without value and a repeated key, yet
  // ignores a third part: "3: 4:x" gives 3=4. Parameter 140 refuses the form that 314 takes.
  // Parameter 1061 tolerates stray semicolons and gives 250 as 0.25. For 154, neither the letter
  // nor the empty item stops the parse. A fraction of 1500.5 is refused by 975 but taken by 925.
  const struct {
    int32_t id;
    Getter get;
    std::string_view value;
    std::string_view result;
  } cases[] = {
      {314, Params::GetGlideLandingSkillId, "1:2;3:4;", Fails},
      {314, Params::GetGlideLandingSkillId, "1:2;3", Fails},
      {314, Params::GetGlideLandingSkillId, "1:2;1:4", Fails},
      {314, Params::GetGlideLandingSkillId, "3: 4:x;1:2", "[3=4 1=2]"},
      {140, Params::GetInstancePetDict, "1:2;3:4", Fails},
      {1061, SkillMove, ";1002:250;", "0.25"},
      {154, Params::GetPlayerStandByList, "a,,7", "[7]"},
      {5, Params::defaultGravity, "9,8", Fails},
      {975, Params::hit_state_exit_map_time, "1500.5", Fails},
      {925, Params::death_fly_time, "1500.5", "1.5005"},
  };
  // The order of the cases counts: those of 314 that fail come before the one that succeeds, since
  // a kept value would no longer raise.
  for (const auto& [id, get, value, result] : cases) {
    SCOPED_TRACE(value);
    SetOnly(id, value);
    if (result == Fails) {
      EXPECT_THAT(get.call, Raises("does not parse"));
    } else {
      EXPECT_EQ(get.show(), result);
    }
  }
}

TEST_F(GlobalParams, AnEmptyListIsKeptToo) {
  // Rows 7 and 76 have no value cell. That is an empty list for DmgLevelFactors but an error for
  // CameraInitial, while the 3 of row 154 alone leaves its list empty.
  SetRows("global_params", {"<id>7</id>", "<id>76</id>", "<id>154</id><value>3</value>"});
  EXPECT_THAT(Params::DmgLevelFactors(), IsEmpty());
  EXPECT_THAT(Params::GetPlayerStandByList(), IsEmpty());
  EXPECT_THAT(Params::CameraInitial, Raises("global parameter 76"));

  // The new text is not read: unlike a number that looks unread, an empty list counts as read.
  SetOnly(7, "1,2");
  EXPECT_THAT(Params::DmgLevelFactors(), IsEmpty());
}

TEST_F(GlobalParams, RawReadsSeeTheTableAsItIsNow) {
  constexpr GlobalParamId Id = GlobalParamId::lockTargetDis;
  EXPECT_EQ(Params::GetGlobalParam(Id), "15,18,0.5,90");
  EXPECT_THAT(Params::GetListFloat(Id), ElementsAre(15, 18, 0.5f, 90));
  // The same text is fine as floats but not as integers, and the message quotes only the item that
  // failed.
  EXPECT_THAT([] { Params::GetListInt(Id); }, Raises("global parameter 21 does not parse: \"0.5\""));

  // Neither a reload nor a restart is needed for the raw reads to see the new row.
  SetOnly(21, "1, 2");
  EXPECT_EQ(Params::GetConfig(21)->__value, "1, 2");
  EXPECT_THAT(Params::GetListFloat(Id), ElementsAre(1, 2));
  EXPECT_THAT(Params::GetListInt(Id), ElementsAre(1, 2));
  EXPECT_THAT(Params::GetListString(Id), ElementsAre("1", " 2"));
  EXPECT_THAT([] { Params::GetGlobalParam(99999); }, Raises(NotFound(99999)));
}

// Needs no game fixture, as no table is involved. The blank stays part of the first item and the
// empty item is converted too, hence the lengths 2, 0 and 2.
TEST(StringToArray, ConvertsEveryItemAsItStands) {
  EXPECT_THAT(Params::StringToArray(" a,,bc", [](std::string_view item) { return item.size(); }),
              ElementsAre(2, 0, 2));
  EXPECT_THAT(Params::StringToArray("1,2", foundation::ParseNumber<int32_t>), ElementsAre(1, 2));
}
}  // namespace
}  // namespace test
