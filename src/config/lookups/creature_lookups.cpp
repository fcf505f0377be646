/*
 * Answers questions about monsters, player vocations, transforms and wings, mostly one cell at a
 * time. The fetchers below hold a way to their table and a rule for logging, but no rows, so a
 * reload shows in the next call. What a missing row does depends on the fetcher's method: `Find`
 * gives null, `CellOr` gives the fallback passed to it, and `Require` raises.
 */
#include "config/lookups/creature_lookups.h"

#include "config/lookups/data_parse_helper.h"
#include "config/lookups/row_fetch.h"
#include "config/lookups/units.h"
#include "config/tables/xml_manager.h"

using namespace config;
using GameData::role_data;

namespace {
constexpr RowFetch Monsters(XMLManager::monster,
                            {MissingRow::Logged, "配置表monster.xml 未找到配置项： {0}"});
// As nothing is logged here, a 0 from a getter such as `GetSpeed` may be the cell's own value or a
// missing row. Only `GetData` tells them apart.
constexpr RowFetch Roles(XMLManager::role_data, {MissingRow::Silent});
constexpr RowFetch Transforms(XMLManager::transform,
                              {MissingRow::Logged, "配置表transform.xml 未找到配置项： {0}"});
constexpr RowFetch Wings(XMLManager::wings_value,
                         {MissingRow::Logged, "配置表wings_value.xml 未找到配置项： {0}"});

// Used for transforms alone; the role getters fall back to 0.
constexpr int32_t FallbackModel = 1;
}  // namespace

RowPtr<GameData::monster> monster_helper::GetMonsterData(int32_t id) { return Monsters.Find(id); }

int32_t monster_helper::GetMonsterType(int32_t id) { return Monsters.Require(id)->__monster_type; }

// The cell is in centimetres: 200 gives 2.
float monster_helper::GetBeHitRadius(int32_t id) {
  return Monsters.Require(id)->__be_hit_radius / CmPerMetre;
}

float monster_helper::GetBeHitHeight(int32_t id) {
  return Monsters.Require(id)->__be_hit_height / CmPerMetre;
}

// Only 1 counts as yes. Any other number, not just 0, gives false.
bool monster_helper::GetShowDamage(int32_t id) { return Monsters.Require(id)->__show_damage == 1; }

bool monster_helper::GetShowDeathFly(int32_t id) { return Monsters.Require(id)->__die_fly == 1; }

RowPtr<role_data> role_data_helper::GetData(int32_t vocation) { return Roles.Find(vocation); }

int32_t role_data_helper::GetModel(int32_t vocation) {
  return Roles.CellOr(vocation, &role_data::__model, 0);
}

int32_t role_data_helper::GetSpeed(int32_t vocation) {
  return Roles.CellOr(vocation, &role_data::__speed, 0);
}

int32_t role_data_helper::GetDefaultCloth(int32_t vocation) {
  return Roles.CellOr(vocation, &role_data::__default_cloth, 0);
}

int32_t role_data_helper::GetDefaultHead(int32_t vocation) {
  return Roles.CellOr(vocation, &role_data::__default_head, 0);
}

int32_t role_data_helper::GetDefaultWeapon(int32_t vocation) {
  return Roles.CellOr(vocation, &role_data::__default_weapon, 0);
}

// The text is copied while the row is still held, so the result stays valid after the table is
// reloaded.
std::string role_data_helper::GetCityControllerPath(int32_t vocation) {
  return std::string(Roles.Require(vocation)->__city_controller);
}

std::string role_data_helper::GetCombatControllerPath(int32_t vocation) {
  return std::string(Roles.Require(vocation)->__combat_controller);
}

std::string role_data_helper::GetUIControllerPath(int32_t vocation) {
  return std::string(Roles.Require(vocation)->__ui_controller);
}

std::string role_data_helper::GetCreateControllerPath(int32_t vocation) {
  return std::string(Roles.Require(vocation)->__create_controller);
}

RowPtr<GameData::transform> transform_helper::GetTransformItem(int32_t id) { return Transforms.Find(id); }

int32_t transform_helper::GetModelId(int32_t id) {
  return Transforms.CellOr(id, &GameData::transform::__model, FallbackModel);
}

// An absent cell gives an empty list, but a cell that is present and empty raises, since its one
// empty item is no number.
std::vector<int32_t> transform_helper::GetSpellList(int32_t id) {
  return data_parse_helper::ParseListInt(Transforms.Require(id)->__spell);
}

RowPtr<GameData::wings_value> wings_value_helper::GetWingsValueItem(int32_t id) { return Wings.Find(id); }

// Asks the table itself, because a lookup through `Wings` would log an error for each id that is
// not there.
bool wings_value_helper::IsWingsValueId(int32_t id) { return XMLManager::wings_value().ContainsKey(id); }
