/*
 * Serves lookups into the tables of level coefficients, knock-away parameters and spell states.
 * Coefficient calls go to the table anew each time through `Levels`, while the other two helpers
 * keep what they read in singletons that live for the run. The knock-away values come from one
 * global parameter, parsed into `HitFly`. `HitFlyMoves` is built from the buff id found there, so
 * its first use reads and parses that parameter if need be, and raises if this fails.
 */
#include "config/lookups/combat_lookups.h"

#include <array>

#include "config/lookups/data_parse_helper.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/row_fetch.h"
#include "config/tables/xml_manager.h"
#include "foundation/system/random_utils.h"
#include "foundation/text/number_text.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"
#include "platform/math/scalar.h"

using namespace config;
using namespace platform;

namespace {
constexpr RowFetch Levels(XMLManager::coefficient_level,
                          {MissingRow::Logged, "XMLManager.coefficient_level id error by {0}"});

constexpr int32_t HitFlyParameter = 102;
// Sizes the array, ends the loop that fills it and bounds the ids that `GetSpellStateData`
// accepts, so the three cannot drift apart.
constexpr int32_t StateCount = 32;

// In each field 0 stands for "not read yet".
struct HitFly {
  // One field that is still 0 refills all three, so a configured 0 is parsed again on each call
  // for it, and the other two fields then take the present text as well.
  template <class T> T Item(T HitFly::*field) {
    if (this->*field == 0) ReadParameter();
    return this->*field;
  }

  void ReadParameter() {
    const std::vector<std::string> items =
        data_parse_helper::ParseListString(global_params_helper::GetGlobalParam(HitFlyParameter));
    // A place beyond the list and an item that is no number both end as an empty optional, and
    // raise. The text "0.3,5,7" gives 0.3, 5 and 7.
    const auto number = [&](size_t place) {
      const auto item = place < items.size() ? foundation::TryParseNumber<float>(items[place]) : std::nullopt;
      if (!item) throw Error("global parameter {} has no number as its item {}", HitFlyParameter, place);
      return *item;
    };
    hpPercent = number(0);
    hpBuffId = ToInt(number(1));
    buffId = ToInt(number(2));
  }

  int32_t highestDraw = 0;
  float hpPercent = 0;
  int32_t hpBuffId = 0;
  int32_t buffId = 0;
};

struct HitFlyMoves {
  // The key is fixed when the map is built. If `HitFly` reads another buff id later, the entry
  // stays under the old one.
  const OrderedMap<int32_t, std::vector<float>> byBuff = {
      {hit_fly_params_helper::GetHitFlyBuffID(), {1, 0, 1}}};
};

struct States {
  States() {
    const auto table = XMLManager::spell_state();
    // Each kept pointer shares ownership of its row, so the row outlives a reload of the table. An
    // id without a row leaves null in its slot.
    for (int32_t id = 0; id < StateCount; ++id) rows[id] = table[id];
  }

  std::array<RowPtr<GameData::spell_state>, StateCount> rows;
};
}  // namespace

RowPtr<GameData::coefficient_level> coefficient_level_helper::GetData(int32_t level) {
  return Levels.Find(level);
}

float coefficient_level_helper::GetLevelPram1(int32_t level) { return Levels.Require(level)->__levelpram1; }

float coefficient_level_helper::GetLevelPram2(int32_t level) { return Levels.Require(level)->__levelpram2; }

float coefficient_level_helper::GetLevelPram3(int32_t level) { return Levels.Require(level)->__levelpram3; }

float coefficient_level_helper::GetLevelPram4(int32_t level) { return Levels.Require(level)->__levelpram4; }

RowPtr<GameData::hit_fly_params> hit_fly_params_helper::GetRandomHitFlyParams() {
  const auto table = XMLManager::hit_fly_params();
  int32_t& highestDraw = Singleton<HitFly>().highestDraw;
  // Ten rows give 9 here, and the draw below excludes its upper bound of 10, so it yields 1 to 9.
  // A single row gives 0, which is counted again next time.
  if (highestDraw == 0) highestDraw = static_cast<int32_t>(table.Count()) - 1;
  // With fewer than two rows the range is empty, and gives its upper bound.
  return table[RandomUtils::GetRandomInt(1, highestDraw + 1)];
}

float hit_fly_params_helper::GetHitFlyHpPercent() { return Singleton<HitFly>().Item(&HitFly::hpPercent); }

int32_t hit_fly_params_helper::GetHitFlyHpBuffID() { return Singleton<HitFly>().Item(&HitFly::hpBuffId); }

int32_t hit_fly_params_helper::GetHitFlyBuffID() { return Singleton<HitFly>().Item(&HitFly::buffId); }

const OrderedMap<int32_t, std::vector<float>>& hit_fly_params_helper::GetHitFlyTargetMovPreBuff() {
  return Singleton<HitFlyMoves>().byBuff;
}

RowPtr<GameData::spell_state> spell_state_helper::GetSpellStateData(int32_t stateId) {
  // This stands before the range check, so even an id out of range sets off the first read of the
  // rows.
  const States& states = Singleton<States>();
  return stateId >= 0 && stateId < StateCount ? states.rows[stateId] : nullptr;
}
