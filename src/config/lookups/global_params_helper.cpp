/*
 * Fetches rows of the global_params table and turns their text into numbers, lists and maps. The
 * general getters take an id and parse on each call. The named ones go through `Kept`, which
 * stores the parsed value in a singleton for its id and type, and there later table changes no
 * longer reach it. Both ways meet in `Read`, which joins a way to the row with a function for the
 * form of its value, and puts the id into parse errors.
 */
#include "config/lookups/global_params_helper.h"

#include <algorithm>
#include <ranges>

#include "config/lookups/data_parse_helper.h"
#include "config/lookups/units.h"
#include "config/tables/xml_manager.h"
#include "foundation/text/a10001.h"
#include "foundation/text/number_text.h"
#include "foundation/text/value_parsers.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"

namespace {
using config::CmPerMetre, config::MsPerSecond;
using foundation::NullableText, foundation::ParseNumber, foundation::Split, platform::Error;
using Params = global_params_helper;
using Row = config::RowPtr<GameData::global_params>;
using Floats = std::vector<float>;
using Ints = std::vector<int32_t>;
using IdMap = Params::IdMap;

struct Messages : foundation::Names<Messages> {
  const std::string NotFound = Text(20019);
};

// The two ways to a row. They differ only in their words for a missing one.
using Fetch = Row (*)(int32_t id);
constexpr Fetch ByConfig = Params::GetConfig;
Row Direct(int32_t id) { return XMLManager::global_params().Require(id); }

// The forms of a value. A list of floats that is absent is an empty `FloatList`, but no `FloatArray`.
int32_t Int(const NullableText& text) { return ParseNumber<int32_t>(text); }
// One item in gives one number out, so `front` has something to return. "1,5" raises here and does
// not become 15.
float Float(const NullableText& text) {
  const std::string_view number = text;  // as one item, in which a "," is no group separator
  return data_parse_helper::ParseListFloat(std::span(&number, 1)).front();
}
float WholeFloat(const NullableText& text) { return static_cast<float>(Int(text)); }
Floats FloatList(const NullableText& text) { return data_parse_helper::ParseListFloat(text); }
Floats FloatArray(const NullableText& text) { return Params::StringToArray(text, ParseNumber<float>); }
IdMap CellMap(const NullableText& text) { return data_parse_helper::ParseDictionaryIntInt(text); }

// "1,2,30,40" gives {30, 40}. The first two items are never parsed, so they need not be numbers,
// and a text of fewer than three items gives an empty list.
Ints IntsFromThird(const NullableText& text) {
  const std::vector<std::string_view> items = Split(text, ',');
  return data_parse_helper::ParseListInt(std::span(items) | std::views::drop(2));
}

// Unlike the map of a cell, this one leaves no entry out, not even an empty one. What follows a second ":" is
// ignored.
template <char MapSpriter> IdMap StrictMap(const NullableText& text) {
  IdMap map;
  for (const std::string_view entry : Split(text, MapSpriter)) {
    const std::vector<std::string_view> parts = Split(entry, ':');
    if (parts.size() < 2) throw Error("the entry \"{}\" has no value", entry);
    foundation::AddNew(map, ParseNumber<int32_t>(parts[0]), ParseNumber<int32_t>(parts[1]));
  }
  return map;
}

// The fetch stays outside the `try`, so a missing row is not reported as one that does not parse.
// The local `row` keeps the text alive while it is parsed.
template <class T> T Read(int32_t id, T parse(const NullableText&), Fetch fetch) {
  const Row row = fetch(id);
  try {
    return parse(row->__value);
  } catch (const Error& error) {
    throw Error("global parameter {} does not parse: {}", id, error.what());
  }
}

template <class T> T Read(GlobalParamId id, T parse(const NullableText&)) {
  return Read(static_cast<int32_t>(id), parse, ByConfig);
}

struct NumberRule {
  float divisor = 1;   // of a float
  int32_t unread = 0;  // a number that comes out as this is not kept, but read again by the next call
};

// Id and type together make the key. Two getters that agree in both would share one value, and so
// need the same divisor and the same unread number.
template <int32_t Id, class T> struct Cache {
  T value = {};
  bool isKept = false;
};

// The reference points into the singleton, so it stays valid for the run. Lists and maps are kept
// even when they are empty; only numbers can count as unread.
template <int32_t Id, class T>
const T& Kept(T parse(const NullableText&), Fetch fetch, NumberRule rule = {}) {
  auto& [value, isKept] = platform::Singleton<Cache<Id, T>>();
  if (isKept) return value;

  // If this raises, `isKept` is still false, and the next call tries again.
  value = Read(Id, parse, fetch);
  isKept = true;
  if constexpr (std::floating_point<T>) value /= rule.divisor;
  // The comparison follows the division, so `unread` is meant in the unit of the result. By
  // default a 0 is parsed again on each call; with -1 as the unread number, a 0 is kept.
  if constexpr (std::is_arithmetic_v<T>) isKept = value != static_cast<T>(rule.unread);
  return value;
}
}  // namespace

Row Params::GetConfig(int32_t id) {
  if (Row row = XMLManager::global_params()[id]) return row;
  throw Error("{}{}", Messages::Instance().NotFound, id);
}

// The row pointer from `GetConfig` is let go on return. The reference holds only because the table
// still owns the row.
const NullableText& Params::GetGlobalParam(int32_t id) { return GetConfig(id)->__value; }
const NullableText& Params::GetGlobalParam(GlobalParamId id) {
  return GetGlobalParam(static_cast<int32_t>(id));
}

int32_t Params::GetInt(GlobalParamId id) { return Read(id, Int); }
// The parser's name is overloaded; the parameter type of `Read` picks the version that takes a
// cell.
Floats Params::GetListFloat(GlobalParamId id) { return Read(id, data_parse_helper::ParseListFloat); }
Ints Params::GetListInt(GlobalParamId id) { return Read(id, data_parse_helper::ParseListInt); }
std::vector<std::string> Params::GetListString(GlobalParamId id) {
  return Read(id, data_parse_helper::ParseListString);
}

// Surplus numbers are ignored: a list of 1, 2, 3 fills a span of two with 1 and 2. The length is
// checked before anything is written, because the array that `GetFloats` passes is not
// initialized.
void Params::ReadFloats(GlobalParamId id, std::span<float> first) {
  const Floats all = GetListFloat(id);
  if (all.size() < first.size())
    throw Error("global parameter {} has {} numbers in place of {}", static_cast<int32_t>(id), all.size(),
                first.size());
  std::copy_n(all.begin(), first.size(), first.begin());
}

float Params::defaultGravity() { return Kept<5>(Float, Direct); }
// The cell counts centimetres: 800 is kept as 8.
float Params::map_mount_speed() { return Kept<376>(Float, ByConfig, {.divisor = CmPerMetre}); }
const Ints& Params::GetPlayerStandByList() { return Kept<154>(IntsFromThird, ByConfig); }

// With -1 as the unread number, a height of 0 is a value like any other and is kept.
float Params::maxFlyH() { return Kept<310>(Float, Direct, {.unread = -1}); }
float Params::minFlyH() { return Kept<309>(Float, Direct, {.unread = -1}); }
int32_t Params::glideSpeedH() { return Kept<316>(Int, Direct, {.unread = -1}); }
int32_t Params::glideSpeedV() { return Kept<317>(Int, Direct, {.unread = -1}); }
int32_t Params::glideAngleSpeed() { return Kept<318>(Int, Direct); }
int32_t Params::glideEndDelBuff() { return Kept<315>(Int, Direct, {.unread = -1}); }
int32_t Params::glideEndSkill() { return Kept<319>(Int, Direct); }
const IdMap& Params::GetFlyStartSkillId() { return Kept<311>(StrictMap<';'>, ByConfig); }
const IdMap& Params::GetFlyLandingSkillId() { return Kept<312>(StrictMap<';'>, ByConfig); }
const IdMap& Params::GetGlideStartSkillId() { return Kept<313>(StrictMap<';'>, ByConfig); }
const IdMap& Params::GetGlideLandingSkillId() { return Kept<314>(StrictMap<';'>, ByConfig); }

// An absent text raises here, unlike in `DmgLevelFactors`, which then keeps an empty list for the
// run.
const Floats& Params::CameraInitial() { return Kept<76>(FloatArray, ByConfig); }
int32_t Params::lockCameraType() { return Kept<321>(Int, Direct, {.unread = -1}); }

const Floats& Params::DmgLevelFactors() { return Kept<7>(FloatList, Direct); }
const Floats& Params::GetHighLightSetting() { return Kept<98>(FloatArray, ByConfig); }
const Floats& Params::weaponSwitchParams() { return Kept<324>(FloatList, Direct); }
const Floats& Params::death_fly_move_args() { return Kept<926>(FloatList, ByConfig); }
// Entries are parted by "," here and by ";" in the flying and gliding maps: "1:5,2:6" gives 5
// under 1 and 6 under 2.
const IdMap& Params::GetInstancePetDict() { return Kept<140>(StrictMap<','>, ByConfig); }
float Params::no_fight_state_time() { return Kept<482>(Float, ByConfig); }
float Params::no_move_state_time() { return Kept<498>(Float, ByConfig); }
float Params::player_ai_search_range() { return Kept<543>(Float, ByConfig, {.divisor = CmPerMetre}); }
float Params::early_warning_adjust_y() { return Kept<713>(Float, ByConfig, {.divisor = CmPerMetre}); }
float Params::death_fly_time() { return Kept<925>(Float, ByConfig, {.divisor = MsPerSecond}); }
// The text is read as a whole number of milliseconds and only then divided: 1500 gives 1.5.
float Params::hit_state_exit_map_time() { return Kept<975>(WholeFloat, ByConfig, {.divisor = MsPerSecond}); }
float Params::distance_limit() { return Kept<889>(Float, Direct); }
int32_t Params::transform_buff() { return Kept<1045>(Int, Direct); }

// The map is kept in milliseconds and each answer is converted: "7:300" gives 0.3 for skill 7. A
// malformed entry is logged and left out, so its skill gives 0 like one that is not listed.
float Params::GetSkillMoveById(int32_t skillId) {
  const int32_t* milliseconds = Kept<1061>(CellMap, ByConfig).Find(skillId);
  return milliseconds ? static_cast<float>(*milliseconds) / MsPerSecond : 0;
}
