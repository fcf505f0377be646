#include "combat/skill/skill_book.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_data.h"
#include "foundation/log/logger_helper.h"

namespace {
using Skill = SkillBook::Skill;

// A skill may become another one by where the stick points.
Skill TurnByStick(const Skill& usual, int32_t zone) {
  const SkillData::Ids& others = usual->stick_change_list;
  if (usual->is_stick_change != 1 || zone < 1 || std::cmp_greater(zone, others.size())) return usual;
  const Skill other = CombatLogicObjectPool::GetSkillData(others[zone - 1]);
  return other->IsKnown() ? other : usual;
}
}  // namespace

void SkillBook::Learn(const PlacesBySkill& learned, const Buffs& buffs) {
  skills.clear();
  places.Clear();
  for (const auto& [id, place] : learned) {
    try {
      const Skill skill = CombatLogicObjectPool::GetSkillData(id);
      if (skill->IsKnown()) Add(skill, place);
    } catch (const std::exception& error) {
      LoggerHelper::Error("{0}", error.what());
    }
  }
  ShowUnder(buffs);
}

// Of two skills at the same place and for the same buff the first one counts.
void SkillBook::Add(const Skill& skill, SkillPlace place) {
  skills.push_back(skill);
  if (place == SkillPlace::Own) place = PlaceOf(skill->pos, skill->dir);
  places.Add(place, {});
  places.Find(place)->Add(SkillVariant{std::abs(skill->showType)}, skill);
}

// The highest priority counts, and of equal ones the usual skill or that of the oldest buff.
int32_t SkillBook::SkillAt(SkillPlace place, const Buffs& buffs, int32_t stickZone) const {
  const Variants* const variants = places.Find(place);
  const Skill* const usual = variants ? variants->Find(SkillVariant::Usual) : nullptr;
  if (!usual) return 0;
  Skill chosen = TurnByStick(*usual, stickZone);
  for (const int32_t buff : buffs) {
    const Skill* const variant = variants->Find(SkillVariant{buff});
    if (variant && (*variant)->showPirority > chosen->showPirority) chosen = *variant;
  }
  return chosen->skillID;
}

void SkillBook::ShowUnder(const Buffs& buffs) {
  shown.Clear();
  for (const auto& [place, variants] : places) {
    if (const int32_t skill = SkillAt(place, buffs)) shown.Set(place, skill);
  }
}

bool SkillBook::DependsOn(int32_t buff) const {
  return std::ranges::any_of(places,
                             [buff](const auto& place) { return place.second.Contains(SkillVariant{buff}); });
}
